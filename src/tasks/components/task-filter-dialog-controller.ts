/*
 * Runs the filter dialog for tasks and keeps two sets of user choices apart: what is the member's
 * own, and what others have. Two scope watchers react when a set goes on or off and correct the
 * other one. On submit the choices are tidied and the member's current ids are added before the
 * base class takes over.
 */
import type angular from 'angular'
import { getOrgProfile } from '~/app/model/selectors'
import {
  DateFilterDialogController,
  FilterDialogController,
  type FilterOptions,
} from '~/core-components/searching/filter-dialogs'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { Services } from '~/platform/services'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { OwnIds, UserFilter } from '~/tasks/remove-by-user-assignment'

type Choices = UserFilter['user']

const OWN = ['assignedByUser', 'assignedToUser', 'assignedToTeam'] as const
const OTHERS = ['assignedToAny', 'assignedToNone'] as const

/**
 * Members look either for what is their own or at what others have, too: turning the one on turns the
 * other off. Who they are goes with the answer, as a list has no way to find out.
 */
export class TaskFilterDialogController extends DateFilterDialogController {
  static override $inject = [...FilterDialogController.$inject, '$ngRedux']

  constructor(
    $modal: ModalHandle,
    $scope: angular.IScope,
    defaultFilterOptions: FilterOptions,
    defaultSortOptions: ReduxListSortOptions | undefined,
    filterOptions: FilterOptions,
    sortOptions: ReduxListSortOptions | undefined,
    private readonly $ngRedux: Services['$ngRedux'],
  ) {
    super($modal, $scope, defaultFilterOptions, defaultSortOptions, filterOptions, sortOptions)
    // AngularJS first calls a listener with equal old and new values, so opening the dialog
    // changes nothing.
    $scope.$watch(
      () => this.isOn(OWN),
      (isOn, wasOn) => {
        // Clearing the last own choice brings back both others. If one of these is already on, it
        // was what turned the own choices off, and the member's pick must stand as it is.
        if (isOn && !wasOn) this.turn(OTHERS, false)
        else if (wasOn && !isOn && !this.isOn(OTHERS)) this.turn(OTHERS, true)
      },
    )
    $scope.$watch(
      () => this.isOn(OTHERS),
      (isOn, wasOn) => {
        if (isOn && !wasOn) this.turn(OWN, false)
      },
    )
  }

  override submitData() {
    // Ids from an earlier answer are dropped and, if an own choice is on, gathered afresh.
    const { own: _former, ...filterOptions } = this.filterOptions
    const user = { ...this.choices }
    // Own choices that are off are removed instead of kept as false, so going back to the start
    // gives an answer equal to the defaults.
    for (const key of OWN) if (!user[key]) delete user[key]
    this.filterOptions = { ...filterOptions, user, ...(this.isOn(OWN) && { own: this.own }) }
    super.submitData()
  }

  protected override keysOf(group: string) {
    return group === 'user' ? OTHERS : super.keysOf(group)
  }

  private get own(): OwnIds {
    const profile = getOrgProfile(this.$ngRedux.getState())
    return {
      people: [getSignedInUserId(), profile?.$id].filter((id) => typeof id === 'string'),
      teams: Object.keys(profile?.$getTeamsRelations() ?? {}),
    }
  }

  private get choices() {
    return this.filterOptions.user as Choices
  }

  private isOn(keys: readonly (keyof Choices)[]) {
    return keys.some((key) => this.choices[key])
  }

  /**
   * Turning off touches only keys that are present, so no needless false entries arise.
   */
  private turn(keys: readonly (keyof Choices)[], isOn: boolean) {
    for (const key of keys) if (isOn || key in this.choices) this.choices[key] = isOn
  }
}
