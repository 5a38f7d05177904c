/**
 * Builds the AngularJS markup of a search box as one string: two helpers write the toggle button
 * and the text field, and the exported template sets them out for narrow and wide windows. Each
 * copy of the field binds to the same searchBox.model.filter, so text typed in one shows in the
 * others.
 */
const SEARCH = "{{::('icon.search.title' | translate)}}"

/**
 * The argument is fixed while the string is built: a button never changes its aria-expanded, so
 * each state needs its own.
 */
const toggle = (isExpanded: boolean) => `
  <button type="button" class="SearchBox__toggle icon ion-android-search" title="${SEARCH}"
    aria-expanded="${isExpanded}" ng-click="searchBox.toggleCollapse()"></button>`

/**
 * isDisabled is the source of an AngularJS expression, evaluated again in each digest, so the
 * field becomes usable as soon as the box expands.
 */
const field = (isDisabled: string) => `
  <label ng-class="{ 'active-search': !searchBox.collapse }">
    <input type="search" id="search-filter" class="FilterInput__input" placeholder=""
      aria-label="${SEARCH}" ng-model="searchBox.model.filter" ng-change="searchBox.reportText()"
      ng-disabled="${isDisabled}">
  </label>`

/**
 * A narrow window shows the first field while the box is collapsed, as a face to tap, and the panel
 * once it is expanded; a wide one shows the field in the middle.
 */
export const searchBoxTemplate = `
  <div class="SearchBox" ng-class="{ 'search-active': !searchBox.collapse }">
    <div class="FilterInput search-mobile">
      ${toggle(false)} ${field('searchBox.collapse')}
    </div>
    <div class="FilterInput search-desktop">
      <i class="FilterInput__icon icon ion-android-search" title="${SEARCH}" aria-hidden="true"></i>
      ${field('searchBox.collapse && !searchBox.lockedOpenDesktop')}
    </div>
    <div class="FilterInput search-mobile search-panel" ng-class="{ show: !searchBox.collapse }">
      ${toggle(true)} ${field('searchBox.collapse')}
    </div>
    <button type="button" title="{{::('icon.filter.title' | translate)}}" aria-haspopup="dialog"
      class="FilterInput__filterBtn not-default-filter-options icon ion-android-options"
      ng-class="{
        'not-default-show': searchBox.notDefaultOptions,
        'not-default-pulse': searchBox.defaultOptionsPulse,
        'visibility-btn': !searchBox.showFilterOptions()
      }"
      ng-click="searchBox.openFilterOptions()"></button>
  </div>`
