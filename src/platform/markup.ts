import { IonicSafeString } from '@ionic/core/components'
import DOMPurify from 'dompurify'

/** Markup without anything that runs, in the form that the UI kit shows as markup. */
export const cleanMarkup = (markup: string) => new IonicSafeString(DOMPurify.sanitize(markup))
