import type angular from 'angular'
import type { Popover } from '~/core-components/overlays/kit-bindings'
import type { Services } from '~/platform/services'
import type { PopoverContent } from './popover-options'

declare module '~/platform/services' {
  interface Services {
    /** Builds the list in a popover: equal options give equal markup. */
    popoverSelectTemplateService: {
      generatePopoverTemplate(options: PopoverContent, nullLabel?: unknown): string
    }
  }
}

/** What the popover of a select is made with. */
export const POPOVER_SERVICES = ['$rootScope', '$popover', 'popoverSelectTemplateService'] as const

export type PopoverServices = Pick<Services, (typeof POPOVER_SERVICES)[number]>

interface List {
  markup: string
  scope: angular.IScope & { selection?: unknown }
  popover: Popover
}

const remove = ({ popover, scope }: List) => {
  popover.remove()
  scope.$destroy()
}

/**
 * The list that opens from a select, in both screen layers. It is built when it is first asked for, as a
 * form has dozens of selects.
 */
export class OptionPopover {
  private list?: List

  constructor(
    private readonly services: PopoverServices,
    private readonly onChoose: (key: string) => void,
  ) {}

  show(event: Event, chosen: unknown, content: PopoverContent, nullLabel?: unknown) {
    this.update(content, nullLabel)
    this.list ??= this.build(this.draw(content, nullLabel))
    this.list.scope.selection = chosen
    this.list.popover.show(event)
  }

  /** Takes the list away when it lists something else now. */
  update(content: PopoverContent, nullLabel?: unknown) {
    if (this.list && this.list.markup !== this.draw(content, nullLabel)) this.remove()
  }

  remove() {
    if (this.list) remove(this.list)
    this.list = undefined
  }

  private draw(content: PopoverContent, nullLabel: unknown) {
    return this.services.popoverSelectTemplateService.generatePopoverTemplate(content, nullLabel)
  }

  private build(markup: string): List {
    const { $rootScope, $popover } = this.services
    const scope = Object.assign($rootScope.$new(), { select: (key: string) => this.choose(key) })
    return { markup, scope, popover: $popover.fromTemplate(markup, { scope }) }
  }

  private choose(key: string) {
    const { list } = this
    this.list = undefined
    // First, so that a question that the choice opens gives the focus back to the select.
    list?.popover.hide().then(() => remove(list))
    this.onChoose(key)
  }
}
