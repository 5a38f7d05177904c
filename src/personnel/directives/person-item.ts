import type angular from 'angular'
import { of, switchMap } from 'rxjs'
import { observeNewOnScope } from '~/core-utilities/streams/scope-streams'
import type { PersonOrTeam } from '~/personnel/personnel-service'
import { observePresenceClass } from '~/personnel/presence'
import './person-item.css'

/** A user has one name and face everywhere, and in each organization a role of their own. */
class PersonItemController {
  static readonly $inject = ['$scope']

  /** A person or a team. */
  declare person?: PersonOrTeam | null
  presenceClass = ''

  constructor(private readonly $scope: angular.IScope) {}

  get delegate() {
    const { person } = this
    return (person && 'aliasFor' in person && person.getDelegatePerson()) || person
  }

  get role() {
    return this.person && 'role' in this.person ? this.person.role : null
  }

  $onInit() {
    const presence$ = observeNewOnScope(this.$scope, () => this.person).pipe(
      switchMap((person) => (person?.isUser() ? observePresenceClass(person) : of(''))),
    )
    this.$scope.$subscribeOnScope(presence$, (presenceClass) =>
      this.$scope.$applyAsync(() => {
        this.presenceClass = presenceClass
      }),
    )
  }
}

/** `<person-item model="person">` is what stands in a row for an entity: avatar, name and role. */
export const personItem = (): angular.IDirective => ({
  restrict: 'E',
  scope: {},
  bindToController: { person: '<model' },
  controller: PersonItemController,
  controllerAs: 'personItem',
  template: `
    <avatar model="personItem.delegate" avatar-class="personItem.presenceClass"
      target-width="44" target-height="44" crop-target="true"></avatar>
    <span class="item-text">
      <b class="item-name">{{ personItem.delegate.name }}</b>
      <span class="item-line" ng-if="personItem.role">{{ personItem.role }}</span>
    </span>`,
})
