/*
 * Lets an element take files that are dropped on it. The link function listens to native drag
 * events, keeps the hover class up to date and passes the dropped files to the controller. The
 * controller picks the handler: one set by other code, or else the expression in the attribute.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'

type FileHandler = (files: FileList | undefined) => unknown

/** Other directives on the same element may take the files themselves. */
export class FileDropController {
  private custom?: FileHandler
  private parsed?: FileHandler

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $attrs: angular.IAttributes,
    private readonly $parse: angular.IParseService,
  ) {}

  callFileHandler(files: FileList | undefined) {
    return this.getFileHandler()?.(files)
  }

  getFileHandler() {
    // A handler that was set wins even after the attribute has been parsed. Parsing waits for the
    // first need and its result is kept.
    return this.custom ?? this.parsed ?? this.parse()
  }

  setFileHandler(handler: FileHandler) {
    this.custom = handler
  }

  private parse() {
    // A malformed expression makes $parse throw. The handler then stays undefined, the drop calls
    // nothing, and the next request for a handler parses again.
    try {
      const expression = this.$parse(this.$attrs.onFileDrop)
      // The files reach the expression as a local named $files, without being written to the
      // scope.
      this.parsed = ($files) => expression(this.$scope, { $files })
    } catch {
      const problem = 'onFileDrop failed to parse method to call. Expected function as attribute. '
      console.warn(problem, this.$element[0])
    }
    return this.parsed
  }
}
FileDropController.$inject = ['$scope', '$element', '$attrs', '$parse']

/** `<div on-file-drop="vm.take($files)" on-file-drag-over-class="isHovered">` takes files from outside. */
export const onFileDrop = injectable(
  [],
  (): angular.IDirective => ({
    restrict: 'A',
    controller: FileDropController,
    link(scope, element, attributes, controller) {
      const target = element[0] as HTMLElement
      const hoverClass: string | undefined = attributes.onFileDragOverClass
      const setHovered = (isHovered: boolean) => {
        // The forced toggle makes repeated dragover events harmless, as the class is set and not
        // flipped.
        if (hoverClass) target.classList.toggle(hoverClass, isHovered)
      }
      const accept = (event: DragEvent) => {
        // Otherwise the element takes no drop.
        event.preventDefault()
        setHovered(true)
      }
      // Each part of the element tells that it is left, also for another part.
      const leave = ({ relatedTarget }: DragEvent) =>
        setHovered(target.contains(relatedTarget as Node | null))
      const drop = (event: DragEvent) => {
        // Without this the browser would open the file in place of the page.
        event.preventDefault()
        setHovered(false)
        ;(controller as unknown as FileDropController).callFileHandler(event.dataTransfer?.files)
      }
      // Kept in one object because removal needs the same function that was added.
      const handlers = { dragenter: accept, dragover: accept, dragleave: leave, drop }
      for (const [name, handler] of Object.entries(handlers))
        target.addEventListener(name, handler as EventListener)
      scope.$on('$destroy', () => {
        for (const [name, handler] of Object.entries(handlers))
          target.removeEventListener(name, handler as EventListener)
      })
    },
  }),
)
