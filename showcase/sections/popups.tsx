/*
 * Opens confirmations and an options menu from React buttons, using AngularJS services from an
 * injector built at load. QUESTIONS maps a button label to the function that opens its dialog, and
 * render makes a button for each entry. The answers are not used. Several texts include a name
 * full of braces and markup, to show how the dialogs display it.
 */
import angular from 'angular'
import { kitBindingsModule } from '~/core-components/overlays/kit-bindings'
import { LOSS } from '~/core-components/overlays/popup'
import type { Services } from '~/platform/services'
import type { Section } from '../section'
import { showcaseModule } from '../start-services'

const injector = angular.injector(['ng', showcaseModule, kitBindingsModule], true)
const get = <Name extends keyof Services>(name: Name) => injector.get<Services[Name]>(name)
/**
 * Fetched at load, so a service that cannot be built fails on import and not at the first click.
 */
const $popup = get('$popup')
const $translate = get('$translate')

const NAME = '{{7*7}} <b>Harbour</b> onload='
/**
 * A function, so the translation is looked up when a dialog opens and not while the module loads.
 */
const escaped = () => $translate.instant('default.options.context.title.label', { name: NAME })

/**
 * The labels become button texts and React keys, in the order written. For the word to type, the
 * body and confirmText both say DELETE and must be changed together, or the reader is told to type
 * a word that does not match.
 */
const QUESTIONS = {
  Question: () =>
    $popup.confirm({ title: 'Retry the upload?', template: 'Three photos are waiting.' }),
  'Before a loss': () =>
    $popup.confirm({
      title: 'Delete Requirement',
      template: `Are you sure you want to delete ${escaped()}`,
      cssClass: LOSS,
    }),
  'After a countdown': () =>
    $popup.countdownConfirm({ title: 'Delete this approved file?', template: escaped() }),
  'With a word to type': () =>
    $popup.textInputConfirm({
      title: 'Delete the project?',
      body: `${escaped()}<br>This cannot be undone. Type <b>DELETE</b> to go on.`,
      confirmText: 'DELETE',
    }),
  'With an option': () =>
    $popup.checkboxConfirm({
      title: 'Delete this field?',
      body: 'Twelve answers were given to it.',
      optionLabel: 'Keep the answers',
      okayLabel: 'default.delete.confirm.label',
      cancelLabel: 'default.no.label',
    }),
}

/**
 * Makes a menu entry whose action only returns true. important is false unless given, so of the
 * three entries only Delete is marked.
 */
const command = (label: string, important = false) => ({ label, important, action: () => true })

const showMenu = () =>
  get('ContextMenuServiceImpl').show({
    titleText: `Options: ${NAME}`,
    cancelText: 'Cancel',
    actions: [command('Edit'), command('Delete', true), command('Export')],
  })

export const section: Section = {
  name: 'Popups and menus',
  group: 'Page templates',
  render: () => (
    <div className="Showcase__row">
      {Object.entries(QUESTIONS).map(([label, ask]) => (
        <button key={label} type="button" className="button" onClick={ask}>
          {label}
        </button>
      ))}
      <button type="button" className="button" onClick={showMenu}>
        Options menu
      </button>
    </div>
  ),
}
