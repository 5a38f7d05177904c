/*
 * Lists the organization's forms in a modal and closes it with the chosen one. The list holds
 * light entries, so a choice first loads the whole form by its id and only then hides the modal
 * with it. The organization is read from the store once, on opening.
 */
import type angular from 'angular'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import type { LoadingMode } from '~/core-components/page/view-states'
import { blurSearchField } from '~/core-components/searching/search-fields'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { FormEntry } from './form-selector-filter'

/** Picks one of the organization's forms. Its page template is that of all pickers. */
export class FormSelectorPanelController {
  /**
   * The last two come from whoever opens the modal; all stand in the order of the constructor's
   * parameters.
   */
  static readonly $inject = [
    '$scope',
    '$modal',
    '$ngRedux',
    'FormDomain',
    'FormSelectorFilterMixin',
    'OrganizationDomain',
    'currentValue',
    'currentFilter',
  ]

  readonly header = 'forms.select.header.label'
  filteredList?: readonly FormEntry[]
  loadingMode?: LoadingMode

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    $ngRedux: Services['$ngRedux'],
    private readonly FormDomain: Services['FormDomain'],
    FormSelectorFilterMixin: Services['FormSelectorFilterMixin'],
    OrganizationDomain: Services['OrganizationDomain'],
    readonly currentValue: FormEntry | null,
    currentFilter: string | null,
  ) {
    const { id } = getOrganizationReduxItem($ngRedux.getState())
    const filter = FormSelectorFilterMixin(this, $scope, currentFilter)
    // Without an organization no list is set up, and filteredList stays undefined.
    if (id) filter.initFiltering(OrganizationDomain.$getFormsRelations(id))
  }

  /** While the form can't be loaded, the picker stays open. */
  onSelect = ({ $id }: FormEntry) => {
    blurSearchField()
    // A result without a form skips hide, so the caller goes on waiting for a choice.
    return this.FormDomain.$get($id).then((form) => form && this.$modal.hide(form))
  }

  cancel() {
    blurSearchField()
    this.$modal.cancel()
  }
}
