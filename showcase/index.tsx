/*
 * Sets up the UI kit and the services first, then draws the component page into an element added
 * to the body.
 */
import '~/app/styles/index.css'
import './showcase.css'
import { createRoot } from 'react-dom/client'
import { startUiKit } from '~/platform/ui-kit'
import { Showcase } from './showcase'
import { startServices } from './start-services'

startUiKit({ isPhone: false })
startServices()
const host = document.createElement('div')
host.className = 'Showcase'
document.body.append(host)
createRoot(host).render(<Showcase />)
