/** A form as the server lists it. */
export interface FormRecord {
  id: string
  collection: string
  title: string
  description?: string
  currentVersion?: string
}
