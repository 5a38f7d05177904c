import { isObservable, type Observable } from 'rxjs'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { type Services, withServices } from '~/platform/services'
import { findReplaced, playSoundOf, showToastOf } from './announce'
import { nextNote } from './next-note'
import { type NewNote, type Note, NoteState, type Operation, REMOVAL, sortNotes } from './note'
import { NoteActions } from './note-actions'
import { NoteSummary } from './note-summary'
import { PanelHost } from './panel-host'

/** How long finished work that goes by itself can still be read, in ms. */
const ON_COMPLETE_REMOVAL_DELAY = 1500

const ENDED: readonly NoteState[] = [NoteState.COMPLETE, NoteState.ERROR]

type NoteTarget = number | Pick<Note, '__noteId'>

const SERVICES = [
  '$ngRedux',
  '$toast',
  '$translate',
  'audioNotificationService',
  'componentWrapper',
] as const

/**
 * Follows what runs for the member, each piece of work by a note: through its progress to its end,
 * which a sound and a toast may tell. The notes stand in the notification panel.
 */
export class NotificationService {
  readonly REMOVAL = REMOVAL

  private nextId = 0
  private notes: ReadonlyMap<number, Note> = new Map()
  private isShown = false
  private panel?: PanelHost
  private readonly summary: NoteSummary
  private readonly actions = new NoteActions((id) => this.removeAll((note) => note.__noteId === id))

  constructor(private readonly services: Pick<Services, (typeof SERVICES)[number]>) {
    this.summary = new NoteSummary(services.$ngRedux)
  }

  init() {
    this.panel = new PanelHost(this.services, {
      onSweep: () => this.sweep(),
      onRemove: (_event, note) => note && this.dismiss(note.__noteId),
      onHide: () => this.hideNotifications(),
    })
    this.draw()
  }

  getNotification(id: number) {
    return this.notes.get(id)
  }

  notificationExists(id: number) {
    return this.notes.has(id)
  }

  /** Gives the note's id. Neither sound nor toast tells of its beginning. */
  addNotification({ progress, ...fields }: NewNote, state: NoteState = NoteState.INDEFINITE) {
    const note = this.build(fields, state)
    if (isObservable(progress)) this.followProgress(note, progress)
    else if (progress !== undefined) note.progress = progress
    if (note.promise) this.follow(note, note.promise)
    this.put(note)
    return note.__noteId
  }

  /** For what has failed already. */
  reportError({ progress: _progress, ...fields }: NewNote) {
    const note = this.build(fields, NoteState.ERROR)
    this.put(this.announce(note))
    return note.__noteId
  }

  /** A promise given here is not followed: `updateNotificationPromise` does that. */
  updateNotification(id: number, changes: Partial<Note>) {
    this.put(this.actions.bind({ ...this.find(id), ...changes, __noteId: id }))
  }

  /** From now on the note tells of this work, and no longer of what it followed before. */
  updateNotificationPromise(target: NoteTarget, promise: Operation) {
    const note = this.find(target)
    this.follow(note, promise)
    this.put({ ...note, promise })
  }

  updateNotificationProgress(target: NoteTarget, reports: Observable<unknown>) {
    const note = this.find(target)
    this.followProgress(note, reports)
    // What a stream repeats to a newcomer is no news.
    this.put(note)
  }

  removeNotification(id: number) {
    this.removeAll((note) => note.__noteId === id)
  }

  /** Clears away what has ended. */
  sweep() {
    this.removeAll((note) => ENDED.includes(note.__noteState) && !note.mayGo)
  }

  showNotifications() {
    this.updateShow(true)
  }

  hideNotifications() {
    this.updateShow(false)
  }

  showButton() {
    this.summary.showButton()
  }

  hideButton() {
    this.summary.hideButton()
  }

  /** For the member's own hand. */
  private dismiss(id: number) {
    const answer = this.notes.get(id)?.mayGo?.()
    if (answer) answer.then((isGoing) => isGoing && this.removeNotification(id))
    else this.removeNotification(id)
  }

  private build(fields: Omit<NewNote, 'progress'>, state: NoteState) {
    return this.actions.bind({ ...fields, __noteId: this.nextId++, __noteState: state })
  }

  private find(target: NoteTarget) {
    const id = typeof target === 'number' ? target : target?.__noteId
    if (typeof id !== 'number') throw new Error('Notification is invalid!')
    const note = this.notes.get(id)
    if (!note) throw new Error(`Notification ${id} does not exist!`)
    return note
  }

  private follow({ __noteId: id }: Note, promise: Operation) {
    const whileCurrent = (act: (note: Note, report: unknown) => void) => (report?: unknown) => {
      const note = this.notes.get(id)
      if (note?.promise === promise) act(note, report)
    }
    promise.then(
      whileCurrent((note) => this.end(nextNote.afterSuccess(note))),
      whileCurrent((note) => this.end(nextNote.afterFailure(note))),
      whileCurrent((note, report) => this.report(note, report)),
    )
  }

  private followProgress({ __noteId: id }: Note, reports: Observable<unknown>) {
    reports.subscribe({
      next: (report) => {
        const note = this.notes.get(id)
        if (note) this.report(note, report)
      },
      // That the work has failed is told by its promise.
      error: () => {},
    })
  }

  private report(note: Note, report: unknown) {
    const next = nextNote.afterReport(note, report)
    if (next.__noteState !== note.__noteState || next.progress !== note.progress) this.put(next)
  }

  private end(note: Note) {
    this.put(this.announce(note))
    const { ALWAYS, DESKTOP } = REMOVAL
    const isBrief = note.removal === ALWAYS || (note.removal === DESKTOP && !isPhoneBuild())
    if (isBrief && note.__noteState === NoteState.COMPLETE)
      setTimeout(() => this.removeNotification(note.__noteId), ON_COMPLETE_REMOVAL_DELAY)
  }

  private announce(note: Note): Note {
    const { __noteId: id } = note
    playSoundOf(note, this.services.audioNotificationService)
    if (this.isShown) return note
    const replaced = findReplaced(note, this.notes.values())
    const toastId = showToastOf(note, replaced?.__toastId, this.services.$toast, {
      onCloseButton: () => this.dismiss(id),
      onClose: () => this.forgetToast(id),
    })
    if (replaced) this.forgetToast(replaced.__noteId)
    return { ...note, __toastId: toastId }
  }

  private forgetToast(id: number) {
    const note = this.notes.get(id)
    if (note) this.put({ ...note, __toastId: undefined })
  }

  private put(note: Note) {
    this.publish(new Map(this.notes).set(note.__noteId, note))
  }

  /** Tells whether there was anything to remove. */
  private removeAll(isGoing: (note: Note) => boolean) {
    const going = [...this.notes.values()].filter(isGoing)
    if (!going.length) return false
    const staying = new Map(this.notes)
    for (const { __noteId } of going) staying.delete(__noteId)
    // The notes go first: a toast that closes looks for its own.
    this.publish(staying)
    for (const { __toastId: toast } of going)
      if (toast !== undefined) this.services.$toast.dismiss(toast)
    return true
  }

  private publish(notes: ReadonlyMap<number, Note>) {
    this.notes = notes
    if (!notes.size) this.hideNotifications()
    this.summary.tell(sortNotes(notes.values()))
    this.draw()
  }

  private updateShow(isShown: boolean) {
    if (isShown === this.isShown) return
    this.isShown = isShown
    if (!this.panel) return
    // The panel lies where they are, and tells the same.
    if (isShown) this.services.$toast.dismiss()
    this.draw()
  }

  private draw() {
    this.panel?.draw(this.isShown ? sortNotes(this.notes.values()) : null)
  }
}

export const buildNotificationService = withServices(
  SERVICES,
  (services) => new NotificationService(services),
)

declare module '~/platform/services' {
  interface Services {
    NotificationService: NotificationService
  }
}
