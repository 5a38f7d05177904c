/*
 * Lets the member pick whom to invite and then starts a call in the channel. People come one at a
 * time from the picker into `selected`, while their live records load aside into `records`. On
 * start these records sort out who has gone, the others go to the store in one request, and the
 * dialog closes. One component just draws; the other holds the selection and its rules.
 */
import { useRef, useState } from 'react'
import type { ChatChannel } from '~/comments/chat-records'
import { getChatServices, getSelectorsService } from '~/comments/chat-services'
import { getChannelSelectorTarget } from '~/comments/components/chat-message-input'
import { videoSessionsActions } from '~/comments/store/video-sessions'
import { Button, IconButton } from '~/core-components/buttons/button'
import type { PickedPerson } from '~/core-components/choosing/selectors'
import { MAX_VIDEO_PARTICIPANTS } from '~/core-utilities/constants'
import { GONE } from '~/core-utilities/failures'
import { I18nComponent } from '~/core-utilities/i18n'
import { tellRefused } from '~/core-utilities/tell-save-failure'
import type { DomainInstance } from '~/domain/entities'
import { getDomainInstance } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import { useStoreContext } from '~/state/components/fuse'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import type { ModalActions } from '~/state/modals/modal-state'
import type { StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import './call-start-dialog.css'

interface StartModalFace {
  selected: readonly PickedPerson[]
  /**
   * The member takes a place too: if a call held 4, this would turn true with 3 people picked.
   */
  disableAddUser: boolean
  disableStartCall: boolean
  onSelectUser(): void
  onRemoveSelected(person: PickedPerson): void
  onStartCall(): void
  onCancel(): void
  headerLabel: string
  subHeaderLabel: string
  addUserLabel: string
  startCallButtonLabel: string
  cancelButtonLabel: string
  removeLabel: string
}

/**
 * The title of each remove button includes the person's name, so that the buttons in the list can
 * be told apart.
 */
const VideoCallStartModal = I18nComponent(
  ({ selected, onRemoveSelected, ...props }: StartModalFace) => (
    <Modal className="CallStart">
      <ModalHeader modalHeaderLabel={props.headerLabel} />
      <ModalContent className="CallStart__content">
        <div className="CallStart__invitation">
          <span>{props.subHeaderLabel}</span>
          <Button
            className="button button-small"
            icon="Plus"
            label={props.addUserLabel}
            disabled={props.disableAddUser}
            onClick={props.onSelectUser}
          />
        </div>
        <ul className="CallStart__people">
          {selected.map((person) => (
            <li key={person.id} className="CallStart__person">
              <span>{person.name}</span>
              <IconButton
                icon="Close"
                title={`${props.removeLabel} ${person.name}`}
                onClick={() => onRemoveSelected(person)}
              />
            </li>
          ))}
        </ul>
      </ModalContent>
      <ModalFooter>
        <Button className="button" label={props.cancelButtonLabel} onClick={props.onCancel} />
        <Button
          className="button button-primary"
          label={props.startCallButtonLabel}
          disabled={props.disableStartCall}
          onClick={props.onStartCall}
        />
      </ModalFooter>
    </Modal>
  ),
  [
    { prop: 'headerLabel', code: 'video.chat.invite.header' },
    { prop: 'subHeaderLabel', code: 'video.chat.invite.message' },
    { prop: 'addUserLabel', code: 'video.chat.invite.add.label' },
    { prop: 'startCallButtonLabel', code: 'video.chat.call.start.label' },
    { prop: 'cancelButtonLabel', code: 'default.cancel.label' },
    { prop: 'removeLabel', code: 'organizations.user.remove.label' },
  ],
)

/**
 * Nothing is sent before the start, so cancelling has no request to undo. Without a channel a
 * click on start does nothing.
 */
export const CallStartDialog = ({
  channel,
  actions,
  onCancel,
}: StoreBoundModalProps<Pick<ModalActions, 'hideModal'>> & { channel?: ChatChannel }) => {
  const { dispatch } = useStoreContext()
  // In the order of picking, with no id twice.
  const [selected, setSelected] = useState<readonly PickedPerson[]>([])
  /** Only the last answer of the picker counts, and only until the selection changes. */
  const choice = useRef(0)
  /** The live records of those who were picked. */
  const records = useRef(new Map<unknown, DomainInstance | null>())

  const select = async () => {
    // Each opening of the picker takes a number. One that took 1 finds 2 in `choice` if the picker
    // was opened again or somebody was removed meanwhile, and its answer is dropped.
    const own = ++choice.current
    try {
      const person = await getSelectorsService().selectPersonnelRedux({
        useSimple: true,
        exclusions: { nonUsers: true, teams: true },
        ...getChannelSelectorTarget(channel),
      })
      if (own !== choice.current) return
      // Not awaited, so the person shows at once. Whoever's record is still loading or could not
      // be loaded counts as present in `start`.
      getDomainInstance(person).then(
        (record) => void records.current.set(person.id, record),
        () => {
          // Then the server tells whether the person is still there.
        },
      )
      // The updater gets the list as it is now, not as it was when the picker opened, so changes
      // made in between are kept.
      setSelected((people) =>
        people.some(({ id }) => id === person.id) ? people : [...people, person],
      )
    } catch {
      // Nobody was chosen.
    }
  }
  const remove = (person: PickedPerson) => {
    choice.current++
    // The record may stay in `records`, since it is looked up just for those who are selected.
    setSelected((people) => people.filter(({ id }) => id !== person.id))
  }
  const start = () => {
    if (!channel) return
    const { id: channelId, session: sessionId } = channel
    // One who has gone would stop the call for all.
    const isGone = ({ id }: PickedPerson) => records.current.get(id)?.$isGone() ?? false
    // Asked at the click and not when picking, because somebody may have gone in between.
    const gone = selected.filter(isGone)
    tellRefused(
      getChatServices().$injector.get<Services['$toast']>('$toast'),
      gone.map(({ name }) => ({ name, error: GONE })),
    )
    const invited = selected.filter((person) => !gone.includes(person))
    // With nobody left the dialog stays open, and its empty list disables the start button. If
    // some remain, the call starts without those who have gone.
    if (!invited.length) return setSelected(invited)
    // An entry with `aliasFor` sends that id in place of its own, and one without any id flattens
    // away: `{ id: 7 }`, `{ id: 9, aliasFor: { id: 4 } }` and `{}` become `[7, 4]`.
    const invites = invited.flatMap(({ id, aliasFor }) => aliasFor?.id ?? id ?? [])
    // A channel that already has a session passes its id along; otherwise a new one is asked for.
    dispatch(
      sessionId
        ? videoSessionsActions.startSession.sendRequest({ channelId, sessionId, invites })
        : videoSessionsActions.createSession.sendRequest({ channelId, invites }),
    )
    // Closes without waiting for the outcome of the request.
    dispatch(actions.hideModal())
  }

  return (
    <VideoCallStartModal
      selected={selected}
      disableAddUser={selected.length >= MAX_VIDEO_PARTICIPANTS - 1}
      disableStartCall={selected.length === 0}
      onSelectUser={select}
      onRemoveSelected={remove}
      onStartCall={start}
      onCancel={() => onCancel()}
    />
  )
}
