/*
 * Shows a dialog in which the signed-in member edits their names, with the email for reading only.
 * A stream joins the dialog's props, the email, the stored person and a reading flag into the
 * form's props; the form HOC keeps the entries, and the view draws them and decides when saving is
 * possible. A save leaves as a dispatched request, and its outcome comes back through isFetching
 * and err. While the stored record is being read anew, the form is shown as busy in the same way
 * as during a save.
 */
import type { SyntheticEvent } from 'react'
import { BehaviorSubject, combineLatest, distinctUntilChanged, map, of, switchMap } from 'rxjs'
import type { ModelState } from '~/app/model/model-state'
import { getModelState } from '~/app/model/selectors'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { ErrorBox } from '~/core-components/entry/fields/error-box'
import { buildFormHOC, type FormViewProps } from '~/core-components/entry/form'
import { FormFields, toFields } from '~/core-components/entry/form/fields-form'
import { FormButtons } from '~/core-components/entry/form/form-buttons'
import type { LiveModel } from '~/core-components/entry/form/form-types'
import { ButtonState } from '~/core-components/enums'
import { Avatar } from '~/core-components/marks/avatars'
import { getFailureMessage } from '~/core-utilities/failures'
import { I18nComponent } from '~/core-utilities/i18n'
import { followEdit } from '~/core-utilities/running-edits'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { currentOf } from '~/core-utilities/streams/current-of'
import { bringUpToDate } from '~/domain/entities/records/settle-edits'
import { fuse } from '~/state/components/fuse'
import { Modal, ModalContent, ModalFooter } from '~/state/modals/modal-frame'
import { useUnsavedEntries } from '~/state/modals/modal-hoc'
import type { StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import type { UpdateModalActions, UpdateModalState } from '~/state/modals/update-modal-state'
import './update-profile-dialog.css'

const AVATAR_SIZE = 80

interface Profile {
  firstName?: string | null
  lastName?: string | null
  name?: string | null
  email?: string | null
}

type DialogProps = StoreBoundModalProps<UpdateModalActions> & UpdateModalState

interface UserProfileProps extends Pick<DialogProps, 'isFetching' | 'err' | 'onClose'> {
  person: ModelState['userProfile'] | null
  model: Profile
  live: LiveModel
  onSave(changes: Profile): void
}

/**
 * Spread into the name fields to forbid an empty value; email goes without, as it cannot be
 * edited.
 */
const isNeeded = { constraints: { nullable: false }, useError: true }

const FIELDS = {
  firstName: { label: 'onboarding.join.first', ...isNeeded },
  lastName: { label: 'onboarding.join.last', ...isNeeded },
  name: { label: 'onboarding.join.displayname', ...isNeeded },
  email: { label: 'onboarding.join.email', type: 'email', canEdit: false },
} as const

type Shown = Omit<UserProfileProps, 'onSave' | 'live'>

interface ViewProps extends Shown, FormViewProps<Required<Profile>> {
  saveButtonLabel: string
  cancelButtonLabel: string
  /** Why the save came to nothing. */
  failedLabel?: string
}

/** Only names that differ from the stored ones can be saved, and none of them empty. */
const BaseUserProfileView = ({
  person,
  model,
  isFetching,
  err,
  onClose,
  saveButtonLabel,
  cancelButtonLabel,
  failedLabel,
  ...form
}: ViewProps) => {
  // An untouched form cannot be saved, nor one with an error in any field: with the first name
  // blank and the last name changed, isDirty is true but canSave is false.
  const canSave = form.isDirty && !Object.values(form.hasError).some(Boolean)
  // Entries stop counting as unsaved while a request or a fresh read is running, as isFetching
  // covers both.
  useUnsavedEntries(form.isDirty && !isFetching)
  // Serves the form and the button alike. A refused attempt still has its default prevented, or a
  // submit event would make the browser send the form and load a page.
  const save = (event: SyntheticEvent) =>
    canSave && !isFetching ? form.onSave(event) : event.preventDefault()
  return (
    <Modal className="UserProfile" animation="">
      <div className="ModalHeader UserProfile__heading">
        <Avatar
          model={person}
          className="UserProfile__avatar"
          iconClass="Avatar__icon UserProfile__avatarIcon"
          displayWidth={AVATAR_SIZE}
          displayHeight={AVATAR_SIZE}
          targetWidth={AVATAR_SIZE}
          targetHeight={AVATAR_SIZE}
        />
        {model.name}
      </div>
      <ModalContent>
        <FormFields
          {...form}
          entries={FIELDS}
          isEditing
          isSaving={isFetching}
          failure={err}
          onSave={save}
        />
        <ErrorBox id="UserProfile__error" text={failedLabel ?? null} />
      </ModalContent>
      <ModalFooter>
        <FormButtons
          block="FormModal"
          mode={isFetching ? ButtonState.WORKING : ButtonState.START}
          canSave={canSave}
          cancelLabel={cancelButtonLabel}
          saveLabel={saveButtonLabel}
          onCancel={onClose}
          onSave={save}
        />
      </ModalFooter>
    </Modal>
  )
}

const UserProfileView = I18nComponent(BaseUserProfileView, [
  { prop: 'saveButtonLabel', code: 'default.button.save.label' },
  { prop: 'cancelButtonLabel', code: 'default.button.cancel.label' },
  {
    prop: 'failedLabel',
    dynamic: ({ err }: Shown) =>
      err ? { code: getFailureMessage(err, 'save.failed.message') } : null,
  },
])

const UserProfileForm = buildFormHOC<Required<Profile>, Profile, Profile, Shown>(UserProfileView, {
  fields: toFields(FIELDS),
})

/** The member's names as they are stored, also when they change while the dialog is open. */
export const UserProfile = fuse<DialogProps, UserProfileProps>((state$, dispatch) => {
  const model$ = state$.pipe(map(getModelState))
  const email$ = model$.pipe(
    map(({ user }) => user?.email),
    distinctUntilChanged(),
  )
  // Goes over to the new record's stream when another person takes the place of the last. Null
  // stands in when there is none, because combineLatest gives nothing until each source has
  // emitted.
  const person$ = model$.pipe(
    map(({ userProfile }) => userProfile),
    distinctUntilChanged(),
    switchMap((person) => person?.$observe() ?? of(null)),
  )
  // Begins with false so that combineLatest need not wait for it. It is made outside the props
  // function, so refresh and the stream work on the same flag.
  const isReading$ = new BehaviorSubject(false)
  return (props$) =>
    combineLatest([props$, email$, person$, isReading$]).pipe(
      map(([{ actions, err, onClose, onCancel, ...props }, email, person, isReading]) => {
        const isFetching = props.isFetching || isReading
        const readModel = () => {
          const { firstName, lastName, name } = person ?? {}
          return { firstName, lastName, name, email }
        }
        // Gives the stored names after a fresh read, or the present ones at once when there is no
        // person. The last read goes to the same person object that was handed to bringUpToDate.
        const refresh = async () => {
          if (!person) return readModel()
          const { $id: id, $class } = person
          isReading$.next(true)
          try {
            await followEdit({ id, collection: $class.COLLECTION }, bringUpToDate(person))
          } finally {
            // Runs on failure as well; otherwise the form would stay busy and refuse to save.
            isReading$.next(false)
          }
          return readModel()
        }
        const model = readModel()
        const live = { refresh, settleConflicts, onGiveWay: () => onCancel() }
        const onSave = (body: Profile) => {
          // Read from the state at the moment of saving, not when the props were made, as the
          // dialog may have been closed since.
          const isLeft = !currentOf(state$).userProfile.isShowingModal
          dispatch(actions.sendRequest({ body, data: { id: getSignedInUserId() } }, { isLeft }))
        }
        return { isFetching, err, onClose, person, model, live, onSave }
      }),
    )
})(UserProfileForm)
