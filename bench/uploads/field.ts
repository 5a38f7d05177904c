import { PHOTOS, workInTheField } from './field-work'

const faults = await workInTheField()
console.log(`${faults} faults in ${PHOTOS} photos`)
process.exitCode = faults ? 1 : 0
