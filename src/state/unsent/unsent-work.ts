import type { Observable } from 'rxjs'
import type { ServiceName, Services } from '~/platform/services'
import type { RootState } from '~/state/root-state'

/** Something that a member has entered on this device and that the server does not have yet. */
export interface UnsentWork {
  /** An entry is what somebody has begun and not saved, such as a form or a call. Only a logout asks for it. */
  kind: 'photo' | 'file' | 'form' | 'time' | 'message' | 'edit' | 'entry'
  /** Unique within its kind. It stays the same in all tabs and after a restart. */
  id: string
  /** Who entered it: nobody else sees it, and nobody else's logout ends it. */
  userId: string | null
  /** What it is for, such as a requirement or a task. */
  target?: { id: string; collection?: string; name?: string }
  /** When it was entered, in ms. */
  since?: number
  /** On its way, waiting on this device, or refused: then it goes on only when the member says so. */
  status: 'moving' | 'waiting' | 'refused'
  /** The message key of why it was refused. */
  refusal?: string
  /** Only this page holds it: it goes when the app ends. */
  isUnstored?: boolean
  /** How long the work took, of a time. */
  minutes?: number
}

/** What a feature holds of such work. Its record names it in `unsentWork`. */
export interface UnsentSource {
  /** Now, and after each change. */
  work$: Observable<readonly UnsentWork[]>
  /** In a state that a tab has left on the device. */
  findIn?(state: RootState): readonly UnsentWork[]
  /** Sends at once what can be sent, where that does not happen by itself as soon as there is a network. */
  send?(): unknown
  /** Stores what only this page holds: another member is about to take it over. */
  keep?(): unknown
  /** Deletes what the signed-in member has given up. What the stored state holds goes without it. */
  forget?(): unknown
}

/** Made with `withServices`, or with `unsentInState`. */
export interface UnsentSourceBuilder {
  (...services: never[]): UnsentSource
  $inject: readonly (ServiceName & keyof Services)[]
}
