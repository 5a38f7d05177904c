export { onLastAccessedChanged, onLoginHydrateUserPrefs } from './cache'
export { onDeleteAsset, onDeleteOrganization, onDeleteProject } from './forget'
export { userPrefs } from './lists'
export { onAssetSelected, onOrganizationSelected, onProjectSelected } from './remember'
export {
  onHydrateUserPrefsSelectAsset,
  onHydrateUserPrefsSelectOrganization,
  onHydrateUserPrefsSelectProject,
} from './restore'
