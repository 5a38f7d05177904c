/*
 * Shows the looks of an upload, as gallery tiles and as a list row, with fixed numbers in place of
 * a transfer.
 */
import picture from '../sample-picture.svg'
import type { Section } from '../section'

/**
 * All states share the same markup: bar, text and retry button are always present, and the class
 * in state is all that differs. An empty state leaves the container's base class alone. The 62% is
 * written twice, as text and as the bar's width. The link points to this section's own id, so a
 * click stays here.
 */
const Tile = ({ state }: { state: string }) => (
  <div className="ind-item-container" style={{ height: 140 }}>
    <a className="image-link" href="#uploads">
      <img className="gallery-img" src={picture} alt="" />
    </a>
    <div className="upload-status">
      <div className={`item-uploading-container ${state}`}>
        <span className="item-uploading-text">Uploading 62%</span>
        <div className="uploading-container">
          <div className="uploading" style={{ width: '62%' }} />
        </div>
        <button type="button" className="error-msg">
          <i className="icon ion-android-refresh" />
          <br />
          Retry
        </button>
      </div>
    </div>
  </div>
)

export const section: Section = {
  name: 'Uploads',
  group: 'Page templates',
  render: () => (
    <>
      <div className="Showcase__grid">
        <Tile state="" />
        <Tile state="uploading-in-progress" />
        <Tile state="has-error" />
      </div>
      <div className="list-framed">
        <div className="item pending-upload-left">
          <div className="pending-upload-thumb-container">
            <img src={picture} alt="" />
          </div>
          <div className="item-text">
            <b className="item-name">bearing-north-1.jpg</b>
            <span className="pending-status">41%</span>
          </div>
        </div>
      </div>
    </>
  ),
}
