/*
 * Starts the app as a side effect of being imported: the calls below run at once, in the order
 * written, and the angular run blocks are queued last.
 */
import '@uirouter/angularjs'
import './styles/start.css'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { loadFreshPage } from '~/core-utilities/fresh-page'
import { onWipeElsewhere } from '~/core-utilities/storage'
import { keepFocus } from '~/platform/pages/keep-focus'
import { keepTexts } from '~/platform/pages/keep-texts'
import { startUiKit } from '~/platform/ui-kit'
import { appModule } from './app-module'
import { dropBrokenAddress } from './start-up/drop-broken-address'
import { followTimeZone } from './start-up/follow-time-zone'
import { preparePhone } from './start-up/prepare-phone'
import { leaveRouteFailures } from './start-up/route-failures'
import { startServices } from './start-up/start-services'

dropBrokenAddress()
startUiKit({ isPhone: isPhoneBuild() })
keepFocus()
keepTexts()
// The member has logged out in another tab.
onWipeElsewhere(loadFreshPage)
followTimeZone()
// This only registers the functions. Angular calls them in this order once the injector exists, so
// preparePhone comes before startServices.
appModule.run(preparePhone).run(startServices).run(leaveRouteFailures)
