/*
 * Shows the name of the current router state; the stream gives new props only when that name
 * changes, not on other state changes.
 */
import { distinctUntilChanged, map } from 'rxjs'
import { fuse } from '~/state/components/fuse'

interface Properties {
  stateName: string
}

const UserHomeComponent = ({ stateName }: Properties) => (
  <main className="UserHomeView">{stateName}</main>
)

export const UserHomeView = fuse(
  (state$) => () =>
    state$.pipe(
      map((state) => state.router.currentState.name),
      distinctUntilChanged(),
      map((stateName) => ({ stateName })),
    ),
)(UserHomeComponent)
