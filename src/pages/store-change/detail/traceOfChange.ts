import { readChange } from '../records/application'
import { fetchStoreChangeDetail, fetchStoreChangePage, type StoreChange } from '@/api/beforesaleStoreChange'
import { isEmpty } from '@/components/form/field'
import { dataOf } from '@/signin/reply'
import { rowsWith } from '@/utils/listedIn'
import { mayHaveSame } from '@/utils/sameFields'
import { traceOfNew } from '@/utils/traceOfNew'

/** What was entered. The backend fills in some of the rest, such as the names of regions. */
function enteredIn(application: StoreChange) {
  const { change, deposit, supplement } = readChange(application)
  const fields = Object.entries({ ...change, ...deposit, ...supplement })
  return Object.fromEntries(fields.filter(([, value]) => !isEmpty(value)))
}

/** `traceOfNew` for a change. The list does not show what is changed, and a change of heads has no single store. */
export const traceOfChange = (sent: StoreChange) =>
  traceOfNew({
    about: () => ({ ...sent, storeChangeDTO: undefined, entered: enteredIn(sent) }),
    rows: ({ storeName, changeClass }) =>
      storeName
        ? rowsWith(fetchStoreChangePage, 'storeName', storeName)
        : rowsWith(fetchStoreChangePage, 'changeClass', changeClass),
    idOf: ({ applyCode }) => applyCode,
    match: (row, { changeClass }) => mayHaveSame(row, { changeClass }) && row,
    async isOwn({ applyCode = '' }, { entered }) {
      const stored = dataOf(await fetchStoreChangeDetail(applyCode))
      return !!stored?.storeChangeDTO && mayHaveSame(enteredIn(stored), entered)
    },
  })
