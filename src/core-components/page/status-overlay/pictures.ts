import { pictureOf } from '~/core-components/marks/icons/picture-of'

/** What stands for the state of a view, in both screen layers. */
export const pictures = {
  loading: pictureOf('Spinner', { isTurning: true }),
  success: pictureOf('Check'),
  noData: pictureOf('Folder'),
  noNetwork: pictureOf('Offline'),
  error: pictureOf('Alert'),
}
