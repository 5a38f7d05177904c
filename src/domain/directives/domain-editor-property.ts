/*
 * Renders one property of a model as text or as an input control and switches between the two on
 * request. Once the domain attribute has a value, the class is looked up, the controller is set up
 * from the property's constraint, and a handle is registered with the editor group. The group
 * switches modes through that handle, and each switch rebuilds the element's content on a new
 * child scope.
 */
import type angular from 'angular'
import type { DomainClass } from '~/domain/entities'
import { buildLogger } from '~/domain/logger'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'
import { editControl } from './property-controls'
import { type EditorHandle, PropertyEditor } from './property-editor'

const logger = buildLogger('directives')

const REQUIRES = 'DomainEditorPropertyDirective requires'
const VIEW = '<span ng-bind="propertyEditor.displayValue"></span>'

/** Shows one field of an instance, and edits it in the way that its constraint asks for. */
export const domainEditorProperty = injectable(
  ['$compile', '$injector', '$translate'],
  ($compile, $injector, $translate) => {
    const findClass = (name: string) => {
      try {
        return $injector.get<DomainClass>(name)
      } catch (cause) {
        const problem = `${REQUIRES} a valid domain attribute specifying the name of the Domain Class to use. Received: "${name}"`
        throw new Error(problem, { cause })
      }
    }

    // The order matters: setUp fills in the constraint that editControl reads and the texts that
    // the first show renders.
    function start(
      scope: angular.IScope,
      element: JQLite,
      attributes: angular.IAttributes,
      controller: PropertyEditor,
    ) {
      const { domain, property, editMode, editClass = '', viewClass = '' } = attributes
      const Class = findClass(domain)
      if (!property)
        throw new Error(
          `${REQUIRES} a property attribute specifying the name of the property to edit.`,
        )
      logger.debug(`DomainEditorPropertyDirective: initializing ${property}`)
      controller.setUp(Class, property, $translate)
      // An unsupported type gives an empty string. The editor still starts, with a warning, and
      // its edit mode is blank.
      const control = editControl(controller.constraint)
      if (!control)
        console.warn(`Domain type "${controller.constraint.type}" is not yet supported!`)

      let content: angular.IScope | null = null
      const show = (isEditing: boolean) => {
        logger.debug(
          `DomainEditorPropertyDirective: switching to ${isEditing ? 'edit' : 'view'} mode`,
        )
        controller.editMode = isEditing
        element.removeClass(isEditing ? viewClass : editClass)
        element.addClass(isEditing ? editClass : viewClass)
        // Ends the watchers of the markup that is about to be replaced; without this, each switch
        // would leave another set running.
        content?.$destroy()
        content = scope.$new()
        element.html(isEditing ? control : VIEW)
        $compile(element.contents())(content)
      }

      const handle: EditorHandle = {
        view: () => show(false),
        edit: () => show(true),
        isEditMode: () => controller.editMode,
        revert: () => controller.revert(),
        setDomainList(list) {
          controller.domainList = list
        },
      }
      // Kept in a constant so that the handle is removed from the same group it was added to, even
      // if the binding changes later.
      const { editor } = controller
      if (editor) editor.addEditor(handle, property)
      else console.warn(`unable to add editor for property:${property}`)
      scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => editor?.removeEditor?.(handle, property))
      // A bare edit-mode attribute is an empty string and starts in edit mode; an absent one or
      // 'false' starts in view mode.
      show(editMode !== undefined && editMode !== 'false')
    }

    return {
      restrict: 'E',
      priority: 600,
      template: '&nbsp;',
      scope: {},
      controller: PropertyEditor,
      controllerAs: 'propertyEditor',
      bindToController: { model: '=?', editor: '=?', onBlur: '&', onChange: '&' },
      link(
        scope: angular.IScope,
        element: JQLite,
        attributes: angular.IAttributes,
        controller?: PropertyEditor,
      ) {
        // AngularJS calls observers asynchronously, so stop is already assigned when the callback
        // uses it. The first non-empty value ends the observation, so the editor starts only once.
        const stop = attributes.$observe('domain', (domain) => {
          if (!domain) return
          stop()
          start(scope, element, attributes, controller as PropertyEditor)
        }) as unknown as () => void
      },
    }
  },
)
