/*
 * Registers the requirement record classes with Angular and exports the name of the module that
 * holds them. The classes refer to each other by these registered strings, in their mixins, links
 * and injected services, and not by import.
 */
import angular from 'angular'
import { AbstractFileRequirementProvider } from './abstract-file-requirement'
import { AbstractRequirementProvider } from './abstract-requirement'
import { AssetFileRequirementDomainProvider } from './asset-file-requirement'
import { FileAssetDomainProvider } from './file-asset'
import { FileFulfillmentDomainProvider } from './file-fulfillment'
import { FileRequirementDomainProvider } from './file-requirement'
import {
  AssetFormRequirementDomainProvider,
  FormRequirementDomainProvider,
} from './form-requirements'
import { RequirementTypeDomainProvider } from './requirement-type'

/**
 * A string here must match its uses: FileRequirementDomain lists '$$AbstractRequirement' among its
 * mixins, and FileFulfillmentDomain passes 'FileAssetDomain' on. Ending in .name exports a string,
 * which is what another module's dependency list takes.
 */
export const requirementRecordsModule = angular
  .module('app.requirements.records', ['domain'])
  .provider('$$AbstractRequirement', AbstractRequirementProvider)
  .provider('$$AbstractFileRequirement', AbstractFileRequirementProvider)
  .provider('RequirementTypeDomain', RequirementTypeDomainProvider)
  .provider('AssetFileRequirementDomain', AssetFileRequirementDomainProvider)
  .provider('FileAssetDomain', FileAssetDomainProvider)
  .provider('FileFulfillmentDomain', FileFulfillmentDomainProvider)
  .provider('FileRequirementDomain', FileRequirementDomainProvider)
  .provider('AssetFormRequirementDomain', AssetFormRequirementDomainProvider)
  .provider('FormRequirementDomain', FormRequirementDomainProvider).name
