import type { PoolResult } from '@/api/beforesaleStoreApply'
import { Collection } from '../kit/collection'
import { rows } from '../kit/sample'
import { place } from './places'

/** Those who want to join the network, with what their interviews found. */

interface StoredProspect extends PoolResult {
  id: string
  /** "1" not converted, "2" cooperation under way. */
  status: string
}

type Verdict = 'passed' | 'failed' | 'passedAgainstReview'
const verdicts: Record<number, Verdict> = { 4: 'passed', 5: 'passed', 8: 'failed', 16: 'passedAgainstReview' }

function judged(scope: string[], verdict: Verdict): PoolResult {
  const passed = verdict !== 'failed'
  return {
    reviewResult: verdict === 'passed' ? '1' : '2',
    interviewFeedbackList: [
      { businessScope: scope.join(), interviewType: '1', interviewOpinion: passed ? '1' : '2' },
    ],
    qualificationEvaluationList: scope.map(code => ({
      metricName: code === '1' ? '代理能力' : '服务能力',
      metricScore: passed ? 82 : 48,
      metricStatus: passed ? '2' : '1',
    })),
  }
}

const bosses = ['郑国华', '何丽萍', '潘志远', '范晓东', '石玉梅', '姚建平']
const counties = ['330105', '330212', '320106', '320505', '340104', '510105']
export const prospects = new Collection<StoredProspect>(
  rows(26, (i): StoredProspect => {
    const region = place(counties[i % counties.length]!)
    const scope = i % 4 ? ['2'] : ['1', '2']
    const verdict = verdicts[i]
    return {
      id: String(6001 + i),
      resourceType: i % 3 ? '2' : '1',
      businessScope: scope.join(),
      businessScopeList: scope,
      companyName: `${region.cityName?.slice(0, 2)}${['众行', '捷安', '绿驰', '联骑', '顺达'][i % 5]}电动车有限公司`,
      ...region,
      address: `解放路${26 + i * 8}号`,
      bossName: bosses[i % bosses.length],
      phoneNumber: `1390571${String(2001 + i * 37)}`,
      education: String(1 + (i % 4)),
      birthDate: `19${78 + (i % 18)}-0${1 + (i % 9)}-16`,
      startupFunds: 30 + i * 5,
      storeArea: 60 + i * 8,
      localRelationRemark: i % 5 ? '' : '与当地交管部门有长期合作。',
      status: verdict ? '2' : '1',
      ...(verdict && judged(scope, verdict)),
    }
  }),
)
