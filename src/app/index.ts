import '@uirouter/angularjs'
import './styles/index.css'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { startUiKit } from '~/platform/ui-kit'
import { appModule } from './app-module'
import { startServices } from './start-up/start-services'

startUiKit({ isPhone: isPhoneBuild() })
appModule.run(startServices)
