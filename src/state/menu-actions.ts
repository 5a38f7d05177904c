import { defineAction } from './action'

export const MAIN_MENU_PREFIX = '@@mainMenu'

const menuAction = (name: string) => defineAction(`${MAIN_MENU_PREFIX}/${name}`, () => ({}))

/** They open and close the side menu from anywhere. */
export const hideMenu = menuAction('hideMenu')
export const showMenu = menuAction('showMenu')
export const toggleMenu = menuAction('toggleMenu')
