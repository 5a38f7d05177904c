import { createElement } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { answerMissingCode } from '~/core-utilities/fresh-page'
import { fetchAhead } from '~/platform/fetch-ahead'
import type { Services } from '~/platform/services'
import { unlessSilent } from '~/state/requests/until-silence'
import type { Note } from './note'
import type { NotificationPanelProps } from './panel'

const loadPanel = () => import('./panel')

type Handlers = Pick<NotificationPanelProps, 'onSweep' | 'onRemove' | 'onHide'>

/**
 * Where the panel stands, at the end of the page. Its code is no part of the first page, and while it
 * is hidden nothing of it is drawn.
 */
export class PanelHost {
  private root?: Root
  private notes: readonly Note[] | null = null

  constructor(
    private readonly services: Pick<Services, '$toast' | '$translate' | 'componentWrapper'>,
    private readonly handlers: Handlers,
  ) {
    fetchAhead(loadPanel)
  }

  /** Shows the notes; null hides the panel. */
  draw(notes: readonly Note[] | null) {
    this.notes = notes
    if (!notes) return this.root?.render(null)
    unlessSilent(loadPanel()).then(
      ({ NotificationPanel }) => {
        const { notes: list } = this
        // Hidden again while its code came.
        if (!list) return
        const props = {
          className: 'NotificationPanel_position',
          show: true,
          list,
          ...this.handlers,
        }
        this.root ??= createRoot(document.body.appendChild(document.createElement('div')))
        this.root.render(this.services.componentWrapper(createElement(NotificationPanel, props)))
      },
      () => {
        this.handlers.onHide()
        answerMissingCode(this.services)
      },
    )
  }
}
