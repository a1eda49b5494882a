/** The interface between an approval and its business form. */
import { inject, type Component, type InjectionKey } from 'vue'
import type { BpmForm, FlowRequestParam } from '@/api/workflow'
import { usePage } from '@/shell/page'
import type { Verdict } from './bpm'
import type { Source } from '@/utils/sources'

/** The purpose of the approval page: to start a process, to handle a task, or to view a process or a carbon copy. */
export type ComeFrom = 'start' | 'task' | 'instance' | 'carbon'

/** The properties of a business form. All are undefined if the form is opened as its own page. */
export interface BusinessFormProps {
  /** The process's data about the record. Its `taskId` is a business number, not the id of the workflow task. */
  urlQuery?: Record<string, unknown>
  comeFrom?: ComeFrom
  pageKey?: string
  form?: BpmForm
  /** The ids of the workflow task and process. */
  flowRequestParam?: FlowRequestParam
}

/**
 * The functions that a form has to expose: `defineExpose<BusinessForm>({ ... })`. It has exactly one of the two checks.
 */
export type BusinessForm = {
  /** The data that is sent with every action. */
  getBpmData(): unknown
  /**
   * Whether the user's own changes can be stored. Unlike the other check, it also runs before the record is returned or
   * handed on, so it must not ask for what was missing before.
   */
  checkEdits?(): Promise<Verdict>
} & (
  | {
      /** Whether the record can be approved. `{ valid: false, message }` gives the reason if not. */
      customValid(): Verdict
      asyncCustomValid?: never
    }
  | { asyncCustomValid(): Promise<Verdict>; customValid?: never }
)

/** The approval's state that the form and its components can access. */
export interface FormContext {
  /** Set it while a popup of the form is open, to hide the approval's buttons. */
  popupVisible: boolean
  /** Records that are loaded again before each action. If one fails to load, nothing is sent. */
  needed: Source[]
  /** Data that the user should see before deciding, although nothing of it is sent. */
  shown: Source[]
}

/** Provided only inside an approval. */
export const formContext: InjectionKey<FormContext> = Symbol('formContext')

/** The business forms, by page key. */
export type BusinessForms = Map<string, () => Promise<{ default: Component }>>
export const businessForms: InjectionKey<BusinessForms> = Symbol('businessForms')

type FormQuery = Record<string, unknown>

export interface FormRules {
  /** The fields with the record's number. The first one with a value is used. */
  number: ('bizKey' | 'taskId')[]
  /**
   * When the form can be edited in an approval: if one of these flags is "1" or true, or if the function returns true.
   */
  editFlags?: string[] | ((query: FormQuery) => boolean)
  /** Records that the user must have seen before deciding. The form sends them back. */
  needed?: Source[]
  /** Data that the form only shows. If the backend refuses it, the user can decide without it. */
  shown?: Source[]
}

/** Tells a form whether it is part of an approval or its own page, and which record it shows. */
export function useBusinessForm(
  { urlQuery }: BusinessFormProps,
  { number, editFlags = [], needed = [], shown = [] }: FormRules,
) {
  const context = inject(formContext, undefined)
  const query: FormQuery = (context ? urlQuery : usePage()?.query) ?? {}
  const isSet = (flag: string) => ['1', 'true'].includes(String(query[flag]))
  const isEditStep = !!context && (Array.isArray(editFlags) ? editFlags.some(isSet) : editFlags(query))
  const bizId = context && String(number.map(key => query[key]).find(Boolean) ?? '')
  function decidedBy({ needed = [], shown = [] }: Pick<FormRules, 'needed' | 'shown'>) {
    if (!bizId) return
    context?.needed.push(...needed)
    context?.shown.push(...shown)
  }
  decidedBy({ needed, shown })
  return {
    inApproval: !!context,
    /** Adds what the form loads only after it knows its place. */
    decidedBy,
    /** The query of the process or of the page. */
    query,
    isSet,
    /** In an approval: the number of the order, application or flow. Empty if there is none. */
    bizId,
    /** In an approval: whether this step may change the record. */
    isEditStep,
    /** "edit" or "view" in an approval. On its own page, the `mode` in the address; by default "view". */
    mode: isEditStep ? 'edit' : String((!context && query.mode) || 'view'),
  }
}
