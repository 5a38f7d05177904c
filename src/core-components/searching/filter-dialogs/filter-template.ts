import { text } from '~/core-components/template-text'
import type { MessageKey } from '~/i18n/en'
import './filter-dialog.css'

interface FilterOption {
  /** The option's key in its group. */
  key: string
  label: MessageKey
  /** Classes of an icon before the label. */
  icon?: string
  /** Turning it on turns on the whole group. */
  selectsAll?: boolean
}

interface CheckboxGroup {
  /** The group's key in the filter options. */
  group: string
  title: MessageKey
  /** Of the box that stands for them all. */
  all?: MessageKey
  options: FilterOption[]
}

const checkbox = (model: string, label: string, onChange = '') => `
  <label class="FilterDialog__option" ng-class="{ 'filter-selected': ${model} }">
    <input type="checkbox" ng-model="${model}" ${onChange && `ng-change="${onChange}"`}>
    <span class="FilterDialog__label">${label}</span>
  </label>`

/** A titled group of options, with a box that stands for them all. */
export const checkboxGroup = ({
  group,
  title,
  all = 'defaults.filters.all.label',
  options,
}: CheckboxGroup) => `
  <fieldset class="FilterDialog__group">
    <legend>${text(title)}</legend>
    ${checkbox(`filterDialog.showAll.${group}`, text(all), `filterDialog.toggleAll('${group}')`)}
    ${options
      .map(({ key, label, icon, selectsAll }) => {
        const model = `filterDialog.filterOptions.${group}.${key}`
        return checkbox(
          model,
          `${icon ? `<i class="${icon}"></i>` : ''}${text(label)}`,
          selectsAll ? `${model} && filterDialog.toggleAll('${group}', true)` : '',
        )
      })
      .join('')}
  </fieldset>`

const dateSwitch = (
  label: MessageKey,
  { isOn, date, onChange }: { isOn: string; date: string; onChange: string },
) => `
  ${checkbox(isOn, text(label), `${onChange}(${isOn})`)}
  <date-picker ng-model="${date}" aria-disabled="{{!${isOn}}}" ng-attr-inert="{{${isOn} ? undefined : ''}}"
    ng-class="{ 'no-date': !${date}, 'click-disabled': !${isOn} }"></date-picker>`

/** For dialogs of `DateFilterDialogController`: an earliest and a latest date. */
export const dateRangeSection = `
  <fieldset class="FilterDialog__group FilterDialog__group_dates">
    <legend>${text('tasks.filters.date.subheader.label')}</legend>
    ${dateSwitch('tasks.filters.date.after.label', {
      isOn: 'filterDialog.filterOptions.dateRange.useAfter',
      date: 'filterDialog.filterOptions.dateRange.afterDate',
      onChange: 'filterDialog.handleAfterDateChange',
    })}
    ${dateSwitch('tasks.filters.date.before.label', {
      isOn: 'filterDialog.filterOptions.dateRange.useBefore',
      date: 'filterDialog.filterOptions.dateRange.beforeDate',
      onChange: 'filterDialog.handleBeforeDateChange',
    })}
  </fieldset>`

/**
 * The page template of a list's filter dialog. Its sections are those above, or markup of the list's
 * own that binds to `filterDialog`.
 */
export const buildFilterTemplate = (...sections: string[]) => `
  <div class="transparent-modal">
    <div class="card full-height-flex">
      <div class="ModalHeader">${text('default.filters.modal.header.label')}</div>
      <div class="scroll-content FilterDialog__groups">${sections.join('')}</div>
      <div class="button-bar fixed-bottom-modal">
        <button type="button" class="button" ng-click="filterDialog.cancelModal()">
          ${text('default.cancel.label')}
        </button>
        <button type="button" class="button FilterCancelButton" ng-click="filterDialog.reset()">
          ${text('default.reset.label')}
        </button>
        <button type="button" class="button button-primary FilterSubmitButton" ng-click="filterDialog.submitData()">
          ${text('default.submit.label')}
        </button>
      </div>
    </div>
  </div>`
