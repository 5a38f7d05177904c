/*
 * Fills a page with the forms of the organization that the store names, and turns a tap on one
 * into a menu. The filter takes this controller as its view model, and the list ends up in
 * filteredList here. The wait for the organization and the stream of taps are both subscriptions
 * handed to that filter. Creating, editing, deleting and exporting each end as an action
 * dispatched to the store; only deleting asks first.
 */
import type angular from 'angular'
import { filter, map, Subject, take, throttleTime } from 'rxjs'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import { stateGoForward } from '~/app/navigation/router-actions'
import { formsStates } from '~/app/navigation/state-names'
import type { ContextAction } from '~/core-components/overlays/context-menu'
import { LOSS } from '~/core-components/overlays/popup'
import { toMarkup, wrapBody } from '~/core-components/overlays/popup/popup-body'
import type { LoadingMode } from '~/core-components/page/view-states'
import { blockPromise } from '~/core-utilities/misc'
import { formResponseRequirementExports } from '~/forms/store/form-export'
import { formsListActions } from '~/forms/store/forms-list'
import type { Services } from '~/platform/services'
import type { Form } from './form-list-filter'

/** In ms: a long press and the click that ends it open one menu. */
const TAP_PAUSE = 300

/** The forms of an organization, and what can be done with them. */
export class FormListController {
  /**
   * AngularJS passes these by position, so their order must be that of the constructor's
   * parameters.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$permissions',
    '$popup',
    '$contextMenu',
    'FormListFilter',
    'OrganizationDomain',
  ]

  filteredList?: readonly Form[]
  /** Unset until the list is there. */
  loadingMode?: LoadingMode
  /**
   * Read when a menu opens, not when the page does: until canEdit is true, the menu offers the
   * export alone.
   */
  permissions: { canEdit?: boolean } = {}
  private readonly taps$ = new Subject<Form>()

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    $permissions: Services['$permissions'],
    private readonly $popup: Services['$popup'],
    private readonly $contextMenu: Services['$contextMenu'],
    FormListFilter: Services['FormListFilter'],
    OrganizationDomain: Services['OrganizationDomain'],
  ) {
    $permissions.bindOrg($scope, this, { canEdit: 'organization_forms_create' })
    const list = FormListFilter(this, $scope)
    // The id may still be null or undefined when the page opens. Those values are skipped, and
    // take(1) ends the wait at the first real id, so the list is set up once.
    const organizationId$ = store.state$.pipe(
      map((state) => getOrganizationReduxItem(state).id),
      filter((id) => id !== null && id !== undefined),
      take(1),
    )
    list.addSubscription(
      organizationId$.subscribe((id) => list.initFiltering(OrganizationDomain.$getFormsList(id))),
    )
    // The first tap passes at once and the following 300 ms are deaf: of taps at 0, 120 and 350
    // ms, the second is dropped and the other two open a menu.
    list.addSubscription(
      this.taps$.pipe(throttleTime(TAP_PAUSE)).subscribe((form) => this.showOptions(form)),
    )
  }

  onClickItem = (form: Form) => this.taps$.next(form)

  create = () => this.store.dispatch(stateGoForward({ state: formsStates.formsCreate }))

  edit = (form: Form) =>
    this.store.dispatch(
      stateGoForward({ state: formsStates.formsEditor, params: { formId: form.$id } }),
    )

  /**
   * While one question is still open, a further call asks nothing and returns undefined instead of
   * a promise.
   */
  remove = blockPromise((form: Form) => this.confirmRemoval(form))

  private confirmRemoval({ $id: id, title }: Form) {
    // The popup takes markup, so the title is converted first; otherwise angle brackets typed into
    // a title would be read as tags.
    const lines = [
      'Are you sure you want to delete',
      `<b>${toMarkup(title)}</b>?`,
      'This will delete all uses of this form.',
    ]
    return this.$popup
      .confirm({ title: 'Delete Form', template: wrapBody(lines.join('\n')), cssClass: LOSS })
      .then((isConfirmed) => {
        if (!isConfirmed) return
        // A null id becomes undefined here, the form in which the action's meta takes a missing
        // parent.
        const parentId = getOrganizationReduxItem(this.store.getState()).id ?? undefined
        this.store.dispatch(formsListActions.deleteItem({ id, label: title }, { parentId }))
      })
  }

  /**
   * The parent here is the form itself, as the answers belong to it. For a deletion the parent is
   * the organization.
   */
  private exportAnswers({ $id: parentId, title: formTitle }: Form) {
    const { showModal } = formResponseRequirementExports.actions
    this.store.dispatch(showModal({ parentId, formTitle }))
  }

  private getChanges(form: Form): ContextAction[] {
    return [
      { messageId: 'forms.context.edit.label', action: () => void this.edit(form) },
      {
        messageId: 'forms.context.delete.label',
        action: () => void this.confirmRemoval(form),
        important: true,
      },
    ]
  }

  private showOptions(form: Form) {
    this.$contextMenu
      .show({
        titleMessageId: 'default.options.context.title.label',
        titleMessageParams: { name: form.title },
        cancelMessageId: 'defaults.context.cancel.label',
        actions: [
          {
            messageId: 'forms.context.export.reqs.label',
            action: () => void this.exportAnswers(form),
          },
          ...(this.permissions.canEdit ? this.getChanges(form) : []),
        ],
      })
      .catch(() => {
        // Nothing was chosen.
      })
  }
}
