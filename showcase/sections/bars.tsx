/*
 * Draws a mock screen from plain markup: two header bars, a scrolling part and a footer. It uses
 * the class names alone and no component, so it shows what a page template gets from the
 * stylesheets. The buttons have no handlers.
 */
import type { Section } from '../section'

export const section: Section = {
  name: 'Bars',
  group: 'Page templates',
  // The first header has a short title between icon buttons, the second a back button and a long
  // title, which shows how the bar deals with text that may not fit.
  render: () => (
    <div className="Showcase__screen">
      <div className="bar bar-header bar-dark">
        <button
          type="button"
          className="button button-icon button-clear icon ion-android-menu"
          title="Menu"
        />
        <h1 className="title">Tasks</h1>
        <div className="buttons">
          <button
            type="button"
            className="button button-icon button-clear icon ion-android-search"
            title="Search"
          />
          <button
            type="button"
            className="button button-icon button-clear icon ion-android-add"
            title="Add task"
          />
        </div>
      </div>
      <div className="bar bar-header bar-dark">
        <button
          type="button"
          className="button button-icon button-clear back-button icon ion-android-arrow-back"
        >
          <span className="back-text">Back</span>
        </button>
        <h1 className="title">Inspect the north bearings before the deck is closed</h1>
      </div>
      <div className="scroll-content padding">What scrolls lies between the bars.</div>
      <div className="bar bar-footer">
        <span className="title">3 of 7 done</span>
      </div>
    </div>
  ),
}
