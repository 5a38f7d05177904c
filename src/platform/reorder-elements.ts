import { defineCustomElement as defineReorder } from '@ionic/core/components/ion-reorder.js'
import { defineCustomElement as defineReorderGroup } from '@ionic/core/components/ion-reorder-group.js'

/** A list whose rows are dragged by their handles: only pages that have one load it. */
export function defineReorderElements() {
  for (const define of [defineReorderGroup, defineReorder]) define()
}
