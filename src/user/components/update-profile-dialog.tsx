import { distinctUntilChanged, map } from 'rxjs'
import type { ModelState } from '~/app/model/model-state'
import { getModelState } from '~/app/model/selectors'
import { buildFormModal } from '~/core-components/entry/form/form-dialogs'
import { Avatar } from '~/core-components/marks/avatars'
import { fuse } from '~/state/components/fuse'
import { setForm } from '~/user/store/update-profile'
import './update-profile-dialog.css'

const AVATAR_SIZE = 80

/** Who it is, by the name that is stored. */
const ProfileHeading = fuse<object, { profile: ModelState['userProfile'] | null; name: string }>(
  (state$) => () =>
    state$.pipe(
      map((state) => getModelState(state).userProfile ?? null),
      map((profile) => ({ profile, name: profile?.name ?? '' })),
      distinctUntilChanged((a, b) => a.profile === b.profile && a.name === b.name),
    ),
)(({ profile, name }) => (
  <div className="ModalHeader UserProfile__heading">
    <Avatar
      model={profile}
      className="UserProfile__avatar"
      iconClass="Avatar__icon UserProfile__avatarIcon"
      displayWidth={AVATAR_SIZE}
      displayHeight={AVATAR_SIZE}
      targetWidth={AVATAR_SIZE}
      targetHeight={AVATAR_SIZE}
    />
    {name}
  </div>
))

const isNeeded = { constraints: { nullable: false } }

setForm(
  buildFormModal({
    title: 'onboarding.join.displayname',
    header: <ProfileHeading />,
    fields: {
      firstName: { label: 'onboarding.join.first', ...isNeeded },
      lastName: { label: 'onboarding.join.last', ...isNeeded },
      name: { label: 'onboarding.join.displayname', ...isNeeded },
      email: { label: 'onboarding.join.email', type: 'email', canEdit: false },
    },
  }),
)
