/** What an approval and the business form that it shows expect of each other. */
import { inject, type Component, type InjectionKey } from 'vue'
import type { BpmForm, FlowRequestParam } from '@/api/workflow'
import { usePage } from '@/shell/page'
import type { Verdict } from './bpm'
import type { Latest } from '@/utils/useLatest'

/** The approval page that shows the form: to start a process, to handle a task, to look at a process or a copy of it. */
export type ComeFrom = 'start' | 'task' | 'instance' | 'carbon'

/** What a form receives; nothing, when it is opened as a page of its own. */
export interface BusinessFormProps {
  /** What the process knows of the record. Its `taskId` is a business number, not the engine's task. */
  urlQuery?: Record<string, unknown>
  comeFrom?: ComeFrom
  pageKey?: string
  form?: BpmForm
  /** The engine's task and process. */
  flowRequestParam?: FlowRequestParam
}

/** What a form offers: `defineExpose<BusinessForm>({ ... })`. Exactly one of the two checks. */
export type BusinessForm = {
  /** The data that is sent with every action. */
  getBpmData(): unknown
} & (
  | {
      /** Whether it may be approved; `{ valid: false, message }` says why not. */
      customValid(): Verdict
      asyncCustomValid?: never
    }
  | { asyncCustomValid(): Promise<Verdict>; customValid?: never }
)

/** What an approval offers to its business form, and to every component in that form. */
export interface FormContext {
  /** Hides the actions while a popup of the form is open. */
  popupVisible: boolean
  /** Read again before an action takes the form's data along. While one of them cannot be read, nothing is sent. */
  needed: NeededRecord[]
}
export type NeededRecord = Pick<Latest<unknown>, 'data' | 'state' | 'retry'>

/** Provided only inside an approval. */
export const formContext: InjectionKey<FormContext> = Symbol('formContext')

/** The business forms, by page key. */
export type BusinessForms = Map<string, () => Promise<{ default: Component }>>
export const businessForms: InjectionKey<BusinessForms> = Symbol('businessForms')

type FormQuery = Record<string, unknown>

export interface FormRules {
  /** Where the process keeps the record's number; of several, the first that has a value. */
  number: ('bizKey' | 'taskId')[]
  /** What opens the form for editing in an approval: one of these flags being "1" or true, or a rule of its own. */
  editFlags?: string[] | ((query: FormQuery) => boolean)
  /** The records that nobody may decide without having seen them. */
  needed?: NeededRecord[]
}

/** Tells a form whether it is a page of its own or part of an approval, and which record it shows. */
export function useBusinessForm(
  { urlQuery }: BusinessFormProps,
  { number, editFlags = [], needed = [] }: FormRules,
) {
  const context = inject(formContext, undefined)
  const query: FormQuery = (context ? urlQuery : usePage()?.query) ?? {}
  const isSet = (flag: string) => ['1', 'true'].includes(String(query[flag]))
  const isEditStep = !!context && (Array.isArray(editFlags) ? editFlags.some(isSet) : editFlags(query))
  const bizId = context && String(number.map(key => query[key]).find(Boolean) ?? '')
  if (bizId) context?.needed.push(...needed)
  return {
    inApproval: !!context,
    /** The query of the process, or of the page. */
    query,
    isSet,
    /** In an approval: the number of the order, the application or the flow; empty where the process has none. */
    bizId,
    /** In an approval, at a step that may change the record. */
    isEditStep,
    /** An approval goes by its flags, a page by the `mode` of its address; else "view". */
    mode: isEditStep ? 'edit' : String((!context && query.mode) || 'view'),
  }
}
