import type { Section } from '../section'

export const section: Section = {
  name: 'Rows and cards',
  group: 'Page templates',
  render: () => (
    <>
      <div className="list card">
        <div className="item item-divider">Today</div>
        <button type="button" className="item item-icon-right">
          A row that leads on
          <i className="icon ion-chevron-right" />
        </button>
        <button type="button" className="item item-icon-left item-icon-right double-line">
          <i className="icon ion-android-folder" />
          <h2>Harbour bridge</h2>
          <p>12 tasks, 3 of them past due</p>
          <i className="icon ion-chevron-right" />
        </button>
        <div className="item item-avatar">
          <span className="avatar-initials" style={{ background: '#f5e559', color: '#565339' }}>
            ML
          </span>
          <span className="item-note">Foreman</span>
          <h2>Maya Lindqvist</h2>
          <p>Online</p>
        </div>
        <div className="item removing-elem">A row on its way out</div>
      </div>
      <div className="card">
        <div className="item entity-card">
          <div className="header">
            Safety walk <span className="badge">2</span>
          </div>
        </div>
        <div className="item entity-stats">4 of 6 requirements approved</div>
      </div>
    </>
  ),
}
