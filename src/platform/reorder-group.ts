import { defineCustomElement } from '@ionic/core/components/ion-reorder-group.js'

/**
 * Lets the rows of an `<ion-reorder-group>` be dragged by the `<ion-reorder>` in each. That stays a plain
 * element: it only marks the place to hold, and a long list has hundreds. Only pages that have such a
 * list load this.
 */
export const defineReorderGroup = defineCustomElement
