import '../workOrders/seeds'
import '../repairs/seeds'
import { seedEvaluations } from './evaluationSeeds'
import { evaluations } from './evaluations'
import { seedTasks } from './taskSeeds'

// loaded again, as the dev server does after a change, this file finds its records there
if (!evaluations.rows.length) {
  seedEvaluations()
  seedTasks()
}
