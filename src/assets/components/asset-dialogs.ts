import { setCreateForm, setUpdateForm } from '~/assets/store/asset-dialogs'
import { FormModalHOC } from '~/core-components/entry/form/form-modal'
import { AssetForm } from './asset-form'

setCreateForm(FormModalHOC(AssetForm, { modalHeaderLabel: 'assets.create.header.label' }))
setUpdateForm(FormModalHOC(AssetForm, { modalHeaderLabel: 'assets.edit.header.label' }))
