import {
  type Command,
  explain,
  type Feature,
  type Input,
  invalid,
  isRecord,
  parseRecord,
  readText,
  ServiceError,
} from '../../model'
import { exportAssets } from './assets-snapshot'
import { exportRows } from './export-rows'
import { demandPlan } from './plan'
import { PlanImport } from './plan-import'

/** Each stands in every row. */
const MOST_COLUMNS = 100

/** Lists come as JSON text. */
function readList(text: unknown): unknown[] {
  const list = parseRecord(`{"list":${readText(text)}}`)?.list
  if (!Array.isArray(list)) throw invalid('A list is expected.')
  return list
}

const exportPlan =
  (collection: 'projects' | 'asset-projects'): Command =>
  (context, input) => {
    const plan = demandPlan(context, collection, input, 'view')
    const columns = readList(input.headers)
    if (columns.length > MOST_COLUMNS) throw invalid('No file has that many columns.')
    return { data: JSON.stringify(exportRows(context, plan, columns.map(String))) }
  }

/** All rows are taken in, or none: whoever mends the wrong ones sends the file once more. */
const importPlan =
  (collection: 'projects' | 'asset-projects'): Command =>
  (context, input) => {
    const plan = demandPlan(context, collection, input, 'import')
    const planImport = new PlanImport(context, plan, input.templateOptions)
    const take = (row: Input) => {
      try {
        planImport.take(row)
        return []
      } catch (error) {
        return [`Row ${row.num}: ${explain(error).message}`]
      }
    }
    const errors = readList(input.data).filter(isRecord).flatMap(take)
    if (errors.length)
      throw new ServiceError(400, 'Some rows are wrong.', 'projects.import.failure.message', {
        errors: JSON.stringify(errors),
      })
  }

/** Plans leave as the rows of a file, and come back as such. */
export const plans: Feature = {
  commands: {
    'projects/export': exportPlan('projects'),
    'asset-projects/export': exportPlan('asset-projects'),
    'projects/import': importPlan('projects'),
    'asset-projects/import': importPlan('asset-projects'),
    'projects/assets/export': exportAssets,
  },
}
