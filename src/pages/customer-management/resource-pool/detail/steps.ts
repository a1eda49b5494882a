/*
 * Assembles the wizard for a prospect from steps that share one form object. The stored brands,
 * team and feedback are requested when their step is entered, and `fill` puts the rows into that
 * same form, where the lists edit them. The checks of the team and feedback steps wait for the
 * stored rows before judging them. The lists and posts are returned beside the steps for the
 * caller to use.
 */
import { h, ref, toRef } from 'vue'
import { basicInfoFields } from './basicInfo'
import { entryOf, feedbackKey } from './feedback'
import { useBrands, useFeedback } from './lists'
import { key, type ProspectForm } from './record'
import { isStep3Disabled, type Mode } from './rules'
import { blankMember, memberOf, teamProblem, usePosts } from './team'
import { useStoredList, type StoredList } from './useStoredList'
import { fetchFeedbackPage, fetchOperatingBrandsPage, fetchTeamMembersPage } from '@/api/beforesaleProspect'
import type { Step } from '@/components/dossier/useWizard'
import type { Dict } from '@/components/form/choiceOf'
import { useForm, type Fields } from '@/components/form/useForm'
import ScopeChoice from '@/components/prospect/ScopeChoice.vue'
import { toast } from '@/shell/message'
import { useDict } from '@/utils/useDict'

const openToGuests = [
  'resource_type',
  'business_scope',
  'education',
  'store_location_level',
  'brand_name',
  'market_ranking',
]
/** Not loaded for guests: the backend would refuse the whole call. */
const ofInterviews = ['interview_type', 'interview_opinion']

const intentionFields = (form: ProspectForm, dict: Dict): Fields<ProspectForm> => [
  {
    name: 'resourceType',
    label: key('intention.type'),
    kind: 'choice',
    options: dict.options('resource_type'),
  },
  {
    name: 'businessScopeList',
    label: key('intention.scope'),
    required: key('intention.scopeMissing'),
    kind: 'custom',
    // A custom field has to write its own choice back. The codes go straight into the shared form,
    // where they decide whether the brands are skipped and which posts the team may have.
    draw: () =>
      h(ScopeChoice, {
        described: true,
        dict,
        modelValue: form.businessScopeList,
        'onUpdate:modelValue': codes => (form.businessScopeList = codes),
      }),
  },
]

const remarkFields: Fields<ProspectForm> = [
  {
    name: 'localRelationRemark',
    label: key('remark'),
    placeholder: key('remarkPlaceholder'),
    multiline: true,
    maxlength: 500,
  },
]

/** A step's check of its list, after the list has loaded. */
const checkOf = (stored: StoredList, problem: () => string) => async () => {
  // Throws Cancelled if the rows could not be loaded, so a list that failed to load is never
  // judged as an empty one.
  await stored.need()
  // Also called with an empty result when nothing is wrong. `problem` runs a second time for the
  // return value, so it must only read.
  toast(problem())
  return !problem()
}

type Fill = (loaded: Partial<ProspectForm>) => void

/**
 * Without an id nothing is fetched and `fill` is not called, so the lists already in the form
 * stand.
 */
const useStoredLists = (fill: Fill, id: string | null) => ({
  brands: useStoredList(id, {
    fetchPage: fetchOperatingBrandsPage,
    size: 20,
    sortOrder: 'asc',
    failure: () => key('brands.loadFailed'),
    loaded: operatingBrandsList => fill({ operatingBrandsList }),
  }),
  team: useStoredList(id, {
    fetchPage: fetchTeamMembersPage,
    size: 20,
    sortOrder: 'asc',
    failure: () => key('team.loadFailed'),
    // memberOf settles the varying field names first, so that teamProblem can rely on memberType
    // and memberCount.
    loaded: rows => fill({ teamMembersList: rows.map(memberOf) }),
  }),
  feedback: useStoredList(id, {
    fetchPage: fetchFeedbackPage,
    size: 100,
    sortOrder: '',
    // A load can fail although the reply has the code 200, and that case has its own message.
    failure: ({ code }) => feedbackKey(code === 200 ? 'messages.loadFailed' : 'messages.loadError'),
    loaded: rows => fill({ interviewFeedbackList: rows.map(entryOf) }),
  }),
})

/** The six steps. All edit the same record; `fill` writes loaded data into it. Three steps draw their own list. */
export function useSteps(form: ProspectForm, fill: Fill, mode: Mode, id: string | null) {
  // Decides both whether the feedback step is shown and whether its dictionaries are requested, so
  // the two cannot disagree.
  const interviews = mode === 'new' || mode === 'edit'
  const dict = useDict([...openToGuests, ...(interviews ? ofInterviews : [])])
  const formWith = (fields: () => Fields<ProspectForm>) =>
    useForm(
      toRef(() => form),
      fields,
      { toast: true },
    )
  const stored = useStoredLists(fill, id)
  const posts = usePosts(form)
  const brands = useBrands(form, dict)
  const feedback = useFeedback(form, dict)

  const steps: Step[] = [
    { title: key('steps.1'), form: formWith(() => intentionFields(form, dict)) },
    { title: key('steps.2'), form: formWith(() => basicInfoFields(form, dict)) },
    { title: key('steps.3'), skipped: () => isStep3Disabled(form), enter: stored.brands.load },
    {
      title: key('steps.4'),
      // The blank member may come only after loading, because loaded rows replace the whole list.
      // isThere is also true without an id, so a new prospect starts with one empty row; after a
      // failed load no row is added that could pass for the stored team.
      async enter() {
        await stored.team.load()
        if (stored.team.isThere() && !form.teamMembersList.length) form.teamMembersList = [blankMember()]
      },
      check: checkOf(stored.team, () => teamProblem(form.teamMembersList, posts.data)),
    },
    {
      title: key('steps.5'),
      // On entry, a prospect with neither an id nor feedback gets the sheet at once. Otherwise the
      // stored entries are loaded, which does nothing without an id.
      skipped: () => !interviews,
      closed: true,
      // does not wait for the sheet, so that the step appears behind it
      enter: () => (id || feedback.rows.length ? stored.feedback.load() : void feedback.edit()),
      check: checkOf(stored.feedback, feedback.problem),
    },
    { title: key('steps.6'), form: formWith(() => remarkFields), agreed: ref(false) },
  ]
  return { steps, stored, posts, brands, feedback }
}
