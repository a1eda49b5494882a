import type { PageQuery as AskedPage } from '@/api/query'
import type { ApiResult } from '@/signin/request'
import type { PageQuery } from './query'

// How the type checker holds a handler to the function of src/api that calls it. Nothing here runs.

/** What the function resolves with: the `data` of the usual envelope, or a whole reply that has none. */
export type DataOf<Endpoint> = Endpoint extends (...given: never[]) => Promise<infer Reply>
  ? Reply extends ApiResult<infer Data>
    ? Data
    : Reply extends ArrayBuffer
      ? Response
      : Reply
  : Endpoint

/** Most functions send their first argument as it is. */
export type BodyOf<Endpoint> = Endpoint extends (first: infer Given extends object) => unknown
  ? Given extends AskedPage
    ? Omit<Given, 'items'> & PageQuery
    : Given
  : unknown

/** A reply that is written already, and what the app will find in it. */
export type Written<Data> = Response & { readonly holds: Data }

/** What a handler may return for this data; nothing is sent as null. */
export type ReplyWith<Data> = Data | Written<Data> | (null extends Data ? void : never)

type List = readonly unknown[]

/**
 * Most fields are optional, so a reply with a wrong name would still be assignable. A record may have more
 * fields than declared, or fewer; one that has both more and fewer is taken to have a wrong name.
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

/** Accepts a handler whose field names are right; else the type checker's message lists the unknown names. */
export type RightNames<Sent, Declared> = [Misnamed<Sent, Declared>] extends [never]
  ? unknown
  : { sendsUndeclaredFields: Misnamed<Sent, Declared> }
