import { resolveRecord } from '~/app/navigation/record-resolves'
import { formsStates } from '~/app/navigation/state-names'
import { registerScreens } from '~/platform/pages/screens'

export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: formsStates.forms,
    url: '/forms',
    title: 'forms.views.list.header.label',
    isPlanned: true,
    views: { appContent: { controller: 'FormListController' } },
  },
  {
    name: formsStates.formsCreate,
    url: '/forms/create',
    title: 'forms.views.create.header.label',
    isPlanned: true,
    views: { appContent: { controller: 'FormCreateController' } },
    resolve: { form: () => undefined },
  },
  {
    name: formsStates.formsEditor,
    url: '/forms/editor/:formId',
    title: 'forms.views.update.header.label',
    isPlanned: true,
    views: { appContent: { controller: 'FormCreateController' } },
    resolve: { form: resolveRecord('FormDomain', 'formId') },
  },
)
