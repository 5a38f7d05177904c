/*
 * Puts the one asset form into two modals that differ only in their header label.
 */
import { FormModalHOC } from '~/core-components/entry/form/form-modal'
import { AssetForm } from './asset-form'

export const NewAsset = FormModalHOC(AssetForm, { modalHeaderLabel: 'assets.create.header.label' })
export const EditedAsset = FormModalHOC(AssetForm, { modalHeaderLabel: 'assets.edit.header.label' })
