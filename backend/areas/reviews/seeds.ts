import '../workOrders/seeds'
import '../repairs/seeds'
import { seedEvaluations } from './evaluationSeeds'
import { evaluations } from './evaluations'
import { seedTasks } from './taskSeeds'

// the dev server reloads this file after a change, and must not add the records again
if (!evaluations.rows.length) {
  seedEvaluations()
  seedTasks()
}
