import type angular from 'angular'
import type { FormField, ListItem } from '~/forms/fields/form-field'
import type { CardApi } from './builder-api'

interface ReferenceTarget {
  label: string
  collection: string
  isTicked: boolean
}

const REFERENCE_TARGETS = [
  { label: 'Contacts', collection: 'personnel' },
  { label: 'Teams', collection: 'teams' },
  { label: 'Assets', collection: 'assets' },
  { label: 'Projects', collection: 'projects' },
]

/** What is asked, with the choices of a list and the targets of links. */
export class FormFieldBuilderInternalController {
  static readonly $inject = ['$scope']

  // Bound
  model!: FormField
  /** The card's: while it closes, its content is still there for a moment. */
  builderEditorApi?: Partial<CardApi>
  /** The item that is to take the focus. */
  focusIndex = -1
  references: ReferenceTarget[] = []

  constructor(private readonly $scope: angular.IScope) {}

  $onInit() {
    const { $scope } = this
    // There is always one to type into.
    $scope.$watch(
      () =>
        this.model.type === 'list' &&
        this.items.length === 0 &&
        this.builderEditorApi?.getMode?.() !== 'builder-view',
      (isEmpty) => {
        if (isEmpty) this.items.push(this.newItem())
      },
    )
    $scope.$watch(
      () => this.model.type === 'reference_link' && this.targets.length,
      () => this.showTargets(),
    )
  }

  /** Behind the item of that place, or at the end. */
  addItem(index?: number) {
    const { items } = this
    const at = index === undefined ? items.length : index + 1
    items.splice(at, 0, this.newItem())
    this.focusIndex = at
  }

  /** Whether the item was empty, and has gone with the key. */
  onBackspace(index: number) {
    if (this.items[index]?.label) return false
    this.items.splice(index, 1)
    this.focusIndex = Math.max(index - 1, 0)
    return true
  }

  onDelete(index: number) {
    if (this.items[index]?.label) return false
    this.items.splice(index, 1)
    this.focusIndex = Math.max(Math.min(index, this.items.length - 1), 0)
    return true
  }

  onUp(index: number) {
    if (index > 0) this.focusIndex = index - 1
  }

  onDown(index: number) {
    if (index === this.items.length - 1) this.addItem()
    else this.focusIndex = index + 1
  }

  onTick() {
    this.model.options.domainCollections = this.references
      .filter(({ isTicked }) => isTicked)
      .map(({ collection }) => ({ collection }))
      .reverse()
  }

  get items() {
    const { options } = this.model
    options.items ??= []
    return options.items
  }

  private get targets() {
    return this.model.options.domainCollections ?? []
  }

  private newItem(): ListItem {
    const { options } = this.model
    const id = options.next ?? 0
    options.next = id + 1
    return { id, label: '' }
  }

  private showTargets() {
    const ticked = this.targets.map(({ collection }) => collection)
    this.references = REFERENCE_TARGETS.map((target) => ({
      ...target,
      isTicked: ticked.includes(target.collection),
    }))
  }
}
