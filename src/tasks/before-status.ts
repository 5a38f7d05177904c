/** What else a new status of some work needs. When it fails, the work keeps the status that it has. */
type Preparation = (record: object, status: string) => PromiseLike<unknown>

const preparations = new Set<Preparation>()

export const beforeStatus = (prepare: Preparation) => void preparations.add(prepare)

export const prepareStatus: Preparation = (record, status) =>
  Promise.all([...preparations].map((prepare) => prepare(record, status)))
