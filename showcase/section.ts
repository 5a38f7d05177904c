import type { ReactNode } from 'react'

/**
 * One piece of the component page. Each file in `sections` exports its own as `section`; the page
 * finds it by itself. `render` is called once for every theme that the page shows; it draws components,
 * or templates of the legacy layer by `<LegacyTemplate>`.
 */
export interface Section {
  name: string
  /** Where it stands in the page's list. */
  group: 'Foundations' | 'Page templates' | 'Components'
  render: () => ReactNode
}
