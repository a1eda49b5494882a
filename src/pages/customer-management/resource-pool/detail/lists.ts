/*
 * Sets up the two lists edited inside the prospect form, the operating brands and the interview
 * feedback, each through useChildList. The rows stay in the form: one accessor reads the array
 * there and the other puts a changed array back, so this code keeps no copy. The options describe
 * how a row is summed up, which fields its sheet has and, for feedback, the checks taken from
 * feedback.ts. Labels and titles are passed as catalogue keys, but fallbacks and the message for
 * an empty list are already translated.
 */
import { attachmentOf } from './documents'
import { feedbackKey, feedbackProblem, neededScores } from './feedback'
import { key, type ProspectForm } from './record'
import type { Brand, StoredFeedback } from '@/api/beforesaleProspect'
import { useChildList } from '@/components/dossier/useChildList'
import { choiceOf, type Dict } from '@/components/form/choiceOf'
import type { Fields } from '@/components/form/useForm'
import { attendeesField } from '@/components/prospect/attendeesField'
import { t } from '@/locale'

const look = { table: true, tight: true, append: true, tapEdits: true }
/**
 * Both lists spread this first and then add their own titles and button texts, so a key given
 * there would win over the one here.
 */
const texts = {
  add: feedbackKey('addItem'),
  added: feedbackKey('messages.addSuccess'),
  updated: feedbackKey('messages.editSuccess'),
  ask: '',
  removed: '',
}
/**
 * A function rather than a constant, so that the text is looked up when the options are built and
 * not at import, when the language's texts may not be loaded yet.
 */
const unchosen = () => ({ fallback: t(feedbackKey('pleaseSelect')) })
const unfilled = () => ({ fallback: t(feedbackKey('pleaseFill')) })

export function useBrands(form: ProspectForm, dict: Dict) {
  const keyOf = (name: string) => key(`brands.${name}`)
  const confirm = 'resourcePoolFilter.confirm'
  return useChildList<Brand>(
    { rows: () => form.operatingBrandsList, changed: rows => (form.operatingBrandsList = rows) },
    () => ({
      ...look,
      name: key('steps.3'),
      texts: { ...texts, addTitle: keyOf('add'), editTitle: keyOf('edit'), saveNew: confirm, save: confirm },
      facts: [
        { label: keyOf('name'), field: 'brandName', dict: 'brand_name', ...unchosen() },
        {
          label: keyOf('shareColumn'),
          // A share of 12 reads "12%", and an empty share gives an empty text instead of a lone
          // "%".
          value: ({ marketShare }) => (marketShare ? `${marketShare}%` : ''),
          ...unfilled(),
        },
        { label: keyOf('stores'), field: 'storeCount', dashZero: true, ...unfilled() },
        { label: keyOf('ranking'), field: 'marketRanking', dict: 'market_ranking', ...unchosen() },
      ],
      blank: () => ({ brandName: '', marketShare: '', storeCount: '', marketRanking: '' }),
      fields: () => [
        {
          name: 'brandName',
          label: keyOf('name'),
          ...choiceOf(dict, 'brand_name'),
          placeholder: keyOf('namePlaceholder'),
          title: keyOf('nameTitle'),
        },
        { name: 'marketShare', label: keyOf('share'), type: 'digit', unit: '%' },
        { name: 'storeCount', label: keyOf('stores'), type: 'number' },
        {
          name: 'marketRanking',
          label: keyOf('ranking'),
          ...choiceOf(dict, 'market_ranking'),
          placeholder: keyOf('rankingPlaceholder'),
          title: keyOf('rankingTitle'),
        },
      ],
    }),
  )
}

/**
 * Builds the sheet's fields from the draft, because what is required depends on its present
 * content: the scores follow from its scopes, and participants are needed only while it has no
 * customer name.
 */
function feedbackFields(draft: StoredFeedback, dict: Dict): Fields<StoredFeedback> {
  // `title` serves twice: as the key of the picker's title and, under `validation.`, as the key of
  // the message for an empty choice. Both texts must therefore exist in the catalogue.
  const choice = (
    name: 'interviewType' | 'businessScope' | 'interviewOpinion',
    code: string,
    title: string,
  ) => ({
    name,
    label: feedbackKey(name),
    ...choiceOf(dict, code),
    title: feedbackKey(title),
    required: feedbackKey(`validation.${title}`),
  })
  // With the scopes "1,2" both scores are required; with "3" neededScores gives false for both and
  // they may stay empty. feedbackProblem asks the same function, so the sheet and the check of a
  // row agree.
  const score = (name: 'agentInterviewScore' | 'serviceInterviewScore', placeholder: string) => ({
    name,
    label: feedbackKey(name),
    type: 'digit' as const,
    unsigned: true,
    placeholder: feedbackKey(placeholder),
    required: neededScores(draft)[name],
  })
  // Several scopes are kept in one string such as "1,2", the format that entryOf produces and
  // neededScores splits again, hence `joined` beside `multiple`.
  return [
    choice('interviewType', 'interview_type', 'selectInterviewType'),
    { ...choice('businessScope', 'business_scope', 'selectBusinessScope'), multiple: true, joined: true },
    {
      ...attendeesField(draft, {
        title: feedbackKey('selectParticipantTitle'),
        nothingFound: feedbackKey('noSearchResult'),
        searchFailed: feedbackKey('searchFailed'),
      }),
      label: feedbackKey('participant'),
      placeholder: feedbackKey('selectParticipant'),
      star: true,
      required: !draft.customerName?.trim() && feedbackKey('validation.selectParticipant'),
    },
    choice('interviewOpinion', 'interview_opinion', 'selectInterviewOpinion'),
    score('agentInterviewScore', 'enterAgentInterviewScore'),
    score('serviceInterviewScore', 'enterServiceInterviewScore'),
    {
      name: 'remark',
      label: feedbackKey('remark'),
      placeholder: feedbackKey('remarkPlaceholder'),
      multiline: true,
      maxlength: 200,
    },
    {
      name: 'resourcePoolAttachList',
      label: feedbackKey('attachmentUpload'),
      kind: 'files',
      max: Infinity,
      compress: true,
      placeholder: feedbackKey('takePhoto'),
      entry: file => attachmentOf('4', file),
      storedText: feedbackKey('imageAddSuccess'),
    },
  ]
}

export const useFeedback = (form: ProspectForm, dict: Dict) =>
  useChildList<StoredFeedback>(
    { rows: () => form.interviewFeedbackList, changed: rows => (form.interviewFeedbackList = rows) },
    () => ({
      ...look,
      name: feedbackKey('title'),
      texts: {
        ...texts,
        addTitle: feedbackKey('addTitle'),
        editTitle: feedbackKey('editTitle'),
        saveNew: feedbackKey('complete'),
        save: feedbackKey('complete'),
      },
      facts: [
        {
          label: feedbackKey('interviewType'),
          field: 'interviewType',
          dict: 'interview_type',
          ...unchosen(),
        },
        {
          label: feedbackKey('businessScope'),
          field: 'businessScope',
          dict: 'business_scope',
          ...unchosen(),
        },
        {
          label: feedbackKey('interviewOpinion'),
          field: 'interviewOpinion',
          dict: 'interview_opinion',
          ...unfilled(),
        },
      ],
      // Takes the draft, unlike the fields of the brands, because feedbackFields has to read it.
      fields: draft => feedbackFields(draft, dict),
      // An empty list needs its own message, since checkRow has no row to report on. The result is
      // false as soon as there is one row.
      check: rows => !rows.length && t(feedbackKey('validation.addAtLeastOne')),
      checkRow: feedbackProblem,
    }),
  )
