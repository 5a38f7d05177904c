/*
 * Option objects that a caller spreads and completes with its own `locals` before showing the
 * dialog. AngularJS finds the controllers by these strings, so they have to equal the names
 * registered in index.ts.
 */
import personCreate from './person-create.html?raw'
import teamEdit from './team-edit.html?raw'
import teamTypesCreate from './team-types-create.html?raw'

/** What `$modal.show` opens; each dialog's controller says which locals it takes. */
export const personCreateDialog = {
  template: personCreate,
  controller: 'PersonnelCreateController',
  controllerAs: 'profileCreate',
}

export const teamEditDialog = {
  template: teamEdit,
  controller: 'TeamsEditDialogController',
  controllerAs: 'teamsEdit',
}

export const teamTypeDialog = {
  template: teamTypesCreate,
  controller: 'TeamTypesCreateController',
  controllerAs: 'teamTypesCreate',
}
