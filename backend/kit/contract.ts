import type { PageQuery as AskedPage } from '@/api/query'
import type { ApiResult } from '@/signin/request'
import type { PageQuery } from './query'

// The types that check a handler against the function of src/api that calls it. Nothing here runs.

/** The result of the function: the `data` of an `ApiResult`, or the whole reply if it is not one. */
export type DataOf<Endpoint> = Endpoint extends (...given: never[]) => Promise<infer Reply>
  ? Reply extends ApiResult<infer Data>
    ? Data
    : Reply extends ArrayBuffer
      ? Response
      : Reply
  : Endpoint

/** The type of the body: for most functions, their first argument. */
export type BodyOf<Endpoint> = Endpoint extends (first: infer Given extends object) => unknown
  ? Given extends AskedPage
    ? Omit<Given, 'items'> & PageQuery
    : Given
  : unknown

/** A finished reply. `Data` is the type that the app will find in it. */
export type Written<Data> = Response & { readonly holds: Data }

/** The possible results of a handler for this data. `undefined` is sent as null. */
export type ReplyWith<Data> = Data | Written<Data> | (null extends Data ? void : never)

type List = readonly unknown[]

/**
 * Finds wrong field names. Most fields are optional, so TypeScript would accept a reply with a wrong name. A record may
 * have additional fields or lack some; if both is the case, one of the names must be wrong.
 */
type Misnamed<Sent, Declared, Depth extends List = []> = Depth['length'] extends 6
  ? never
  : Sent extends Response
    ? Sent extends Written<infer Data>
      ? Misnamed<Data, Declared, [...Depth, 0]>
      : never
    : Sent extends List
      ? Misnamed<Sent[number], Extract<Declared, List>[number], [...Depth, 0]>
      : Sent extends object
        ? MisnamedFields<Sent, Exclude<Extract<Declared, object>, List>, [...Depth, 0]>
        : never

type MisnamedFields<Sent, Declared, Depth extends List> = [Declared] extends [never]
  ? never
  : | (keyof Declared extends keyof Sent ? never : Exclude<keyof Sent, keyof Declared>)
    | {
        [Field in keyof Sent & keyof Declared]-?: Misnamed<Sent[Field], Declared[Field], Depth>
      }[keyof Sent & keyof Declared]

/** Accepts a handler if its field names are right. Otherwise, TypeScript's message lists the unknown names. */
export type RightNames<Sent, Declared> = [Misnamed<Sent, Declared>] extends [never]
  ? unknown
  : { sendsUndeclaredFields: Misnamed<Sent, Declared> }
