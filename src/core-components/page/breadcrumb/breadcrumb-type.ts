/** What kind of record a crumb stands for. */
export const BreadcrumbType = {
  organization: 'organization',
  project: 'project',
  asset: 'asset',
  task: 'task',
  requirement: 'requirement',
} as const

export type BreadcrumbType = (typeof BreadcrumbType)[keyof typeof BreadcrumbType]

/** One record on the way down to a page, and where it is shown. Empty while there is none. */
export interface NavigationBreadcrumbPath {
  id?: string
  label?: string | null
  type?: BreadcrumbType
  /** The route state that it leads to. */
  to?: string
  toParams?: Record<string, unknown>
}
