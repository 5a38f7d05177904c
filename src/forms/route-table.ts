/*
 * Registers the screens for the list of forms, for a new form and for editing a stored one. The
 * last two share one view and differ in what they resolve as form: null for a new one, otherwise
 * the record that formId names. The templates are taken from a module that is imported only when
 * its function is called.
 */
import { resolveRecordInTime } from '~/app/navigation/record-resolves'
import { formsStates } from '~/app/navigation/state-names'
import { registerScreens } from '~/platform/pages/screens'

const editor = {
  // The import here is only a type and loads nothing.
  template: ({ formEditorPage }: typeof import('./screens')) => formEditorPage,
  controller: 'FormCreateController',
  controllerAs: 'formCreate',
  cache: false,
}

export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: formsStates.forms,
    url: '/forms',
    title: 'forms.views.list.header.label',
    data: { about: 'organization' },
    views: {
      appContent: {
        template: ({ formsListPage }) => formsListPage,
        controller: 'FormListController',
        controllerAs: 'formList',
        cache: false,
      },
    },
  },
  {
    name: formsStates.formsCreate,
    url: '/forms/create',
    title: 'forms.views.create.header.label',
    data: { about: 'organization' },
    views: { appContent: editor },
    resolve: { form: () => null },
  },
  {
    name: formsStates.formsEditor,
    url: '/forms/editor/:formId',
    title: 'forms.views.update.header.label',
    // Where its form has gone, a new one can be made in the current organization.
    data: { about: 'organization', record: { param: 'formId', className: 'FormDomain' } },
    views: { appContent: editor },
    resolve: { form: resolveRecordInTime('FormDomain', 'formId') },
  },
)
