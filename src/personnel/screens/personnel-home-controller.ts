import { stateGoForward } from '~/app/navigation/router-actions'
import { personnelStates } from '~/app/navigation/state-names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { Services } from '~/platform/services'

/** Leads from the people and teams of the current organization to what can be done with them. */
export class PersonnelHomeController {
  static readonly $inject = ['$ngRedux']

  readonly viewProps

  constructor(private readonly store: Services['$ngRedux']) {
    this.viewProps = { onClickItem: this.goToDetails }
  }

  private goToDetails = (_event: unknown, { id, collection }: PeopleRecord) =>
    this.store.dispatch(
      collection === PERSONNEL_COLLECTION
        ? stateGoForward({ state: personnelStates.personnelDetail, params: { personId: id } })
        : stateGoForward({ state: personnelStates.teamsDetail, params: { teamId: id } }),
    )
}
