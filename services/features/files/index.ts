/*
 * Joins the records of uploads with the routes and doors of the neighbouring modules into one
 * feature. Clients have no right to create, change or delete these records, so each change goes
 * through a command of the gateway or through the server itself.
 */
import { type Feature, linkIn, nobody, readLinked } from '../../model'
import { gatewayRoutes } from './gateway'
import { answerStorage } from './storage-door'
import { zipDoor, zipJobs, zipRoutes } from './zip-files'

/**
 * What was uploaded: the records, which the server alone writes, the gateway that lets files in and
 * out, and the storage behind its addresses.
 */
export const files: Feature = {
  collections: [
    {
      name: 'file-metadata',
      fields: {
        attachable: { type: 'link', isFixed: true },
        name: { type: 'text', isFixed: true },
        path: { type: 'text', isFixed: true },
        bucket: { type: 'text', isFixed: true },
        firebasePath: { type: 'text', isFixed: true },
        s3Status: { type: 'text', among: ['pending', 'available'], isFixed: true },
        md: { type: 'record', isFixed: true },
        mimeType: { type: 'text', isFixed: true },
        tb: { type: 'record', isFixed: true },
        pv: { type: 'record', isFixed: true },
        uploadedBy: { type: 'link', to: 'users', isFixed: true },
        uploadedOn: { type: 'time', isFixed: true },
      },
      rights: {
        // Uploaders see their own files, even those attached to nothing. For others the sight of a
        // file follows from that of the record it is attached to, and is lost with it.
        read: (context, file) =>
          linkIn(file, 'uploadedBy')?.id === context.uid ||
          readLinked(context, linkIn(file, 'attachable')) !== null,
        create: nobody,
        update: nobody,
        delete: nobody,
      },
    },
  ],
  nodes: [zipJobs],
  routes: { ...gatewayRoutes, ...zipRoutes },
  doors: { storage: answerStorage, files: zipDoor },
}
