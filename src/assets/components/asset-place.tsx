import { distinctUntilChanged, map } from 'rxjs'
import { getAssetProjectModel } from '~/app/model/selectors'
import { SvgIcon } from '~/core-components/marks/icons'
import { fuse } from '~/state/components/fuse'

/** The current asset, in heads of its work: that is called the same at many assets. */
export const AssetPlace = fuse<object, { name: string }>(
  (state$) => () =>
    state$.pipe(
      map(getAssetProjectModel),
      map((model) => model?.shortName || model?.asset?.name || ''),
      distinctUntilChanged(),
      map((name) => ({ name })),
    ),
)(({ name }) => (
  <p className="detail-place">
    <SvgIcon icon="Asset" /> {name}
  </p>
))
