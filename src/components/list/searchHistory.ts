/*
 * Keeps the search words of each page in a Pinia store and copies them to the storage. The actions
 * change `records` first and then save them, so a change made past the actions is not saved by
 * itself.
 */
import { defineStore } from 'pinia'
import { readStorage, removeStorage, writeStorage } from '@/shell/storage'
import { whenUserChanges } from '@/signin/user'

export interface SearchRecord {
  keyword: string
  timestamp: number
}

const entry = 'search_history_records'
const mostPerPage = 20

/** Earlier searches by page, the latest first. */
export const useHistoryStore = defineStore('history', {
  state: () => ({ records: readStorage<Record<string, SearchRecord[]>>(entry) ?? {} }),
  getters: {
    getSearchHistoryByPage: state => (page: string) => state.records[page] ?? [],
    getSearchHistoryCountByPage: state => (page: string) => state.records[page]?.length ?? 0,
    getTotalSearchHistoryCount: state => Object.values(state.records).flat().length,
    getAllPages: state => Object.keys(state.records),
  },
  actions: {
    addSearchRecord({ page, keyword }: { page: string; keyword: string }) {
      if (!keyword) return
      // A repeated word moves to the front instead of appearing twice: after "b", "a", searching
      // for "b" gives "b", "a".
      const others = this.getSearchHistoryByPage(page).filter(record => record.keyword !== keyword)
      this.records[page] = [{ keyword, timestamp: Date.now() }, ...others].slice(0, mostPerPage)
      writeStorage(entry, this.records)
    },
    removeSearchRecord({ page, keyword }: { page: string; keyword: string }) {
      const others = this.getSearchHistoryByPage(page).filter(record => record.keyword !== keyword)
      // Without its last word, the page's key goes too, so that `getAllPages` does not list an
      // empty page.
      if (!others.length) return this.clearPageHistory(page)
      this.records[page] = others
      writeStorage(entry, this.records)
    },
    clearPageHistory(page: string) {
      delete this.records[page]
      writeStorage(entry, this.records)
    },
    clearAllHistory() {
      this.records = {}
      removeStorage(entry)
    },
  },
})

// `$reset` runs `state` again, which reads the storage: the records become empty only if the entry
// is gone by then.
whenUserChanges(() => useHistoryStore().$reset())
