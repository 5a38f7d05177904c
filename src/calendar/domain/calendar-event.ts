/*
 * Describes calendar events to the domain layer: a mixin holds the fields that events share, and a
 * domain class adds the attendees and names the collection. The class takes up the mixin by the
 * name '$$AbstractEvent', so that string has to be the one under which the provider is registered.
 */
import { domainClass, domainMixin, type ServiceOf } from '~/domain/entities'

/** What all kinds of events in an organization's calendar have in common. */
export const AbstractEventProvider = domainMixin(
  {
    date: { type: 'Date', nullable: true, defaultValue: null },
    /** The event has a time of day. */
    time: { type: 'boolean', defaultValue: false },
    org: { type: 'string' },
    createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
    dateCreated: { type: 'Date' },
    lastUpdated: { type: 'Date' },
  },
  [],
  (Base) =>
    class AbstractEvent extends Base {
      /**
       * Without a date this gives the text "null", as the field starts out as null.
       */
      override toString() {
        return String(this.date)
      }
    },
)

/**
 * The class body stays empty: its fields come from the mixins and from the list here.
 */
export const CalendarEventDomainProvider = domainClass(
  {
    className: 'CalendarEventDomain',
    collection: 'calendar-events',
    mixins: ['OrgIdMixin', '$$AbstractEvent'],
    fields: { attendees: { type: 'DomainCollection', domainClass: 'PersonDomain' } },
  },
  [],
  (Base) => class CalendarEventDomain extends Base {},
)

/**
 * Lets TypeScript know the mixin by the name that `mixins` uses.
 */
declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    $$AbstractEvent: ServiceOf<typeof AbstractEventProvider>
  }
}

declare module '~/platform/services' {
  interface Services {
    CalendarEventDomain: ServiceOf<typeof CalendarEventDomainProvider>
  }
}
