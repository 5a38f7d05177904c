/*
 * Holds a nested document as the field's original value and hands dirtiness, serializing,
 * committing and reverting on to it; assigning to the field does nothing.
 */
import type { NestedDocument } from './declaration'
import { DomainValue } from './domain-value'

/** A field that holds a document object, which looks after its own edits. */
export class NestedValue extends DomainValue {
  private get document() {
    return this.originalValue as NestedDocument | null
  }

  override read() {
    return this.document
  }

  override assign() {}

  override hydrate(data: unknown) {
    const { nestedDocumentClass: Document } = this.constraint
    // Later data goes into the same object, so references that callers already hold stay current.
    if (this.document) this.document.$update(data)
    else if (Document) this.originalValue = new Document(this.$$parent as never, data, this.name)
  }

  override isDirty() {
    return this.document?.$isDirty() ?? false
  }

  override serialize() {
    return this.document?.$serialize() ?? null
  }

  override commit() {
    this.document?.$$write()
  }

  override revert() {
    this.document?.$revert()
  }
}
