import '../workOrders/seeds'
import '../repairs/seeds'
import { seedEvaluations } from './evaluationSeeds'
import { evaluations } from './evaluations'
import { seedTasks } from './taskSeeds'

// the dev server loads this file again after a change: the records must not be added twice
if (!evaluations.rows.length) {
  seedEvaluations()
  seedTasks()
}
