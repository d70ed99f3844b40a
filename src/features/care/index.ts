export { default as UniInformationSecurityProtocols } from './protocol/UniInformationSecurityProtocols.vue'
export { sentClass, useClassification, type Classified } from './useClassification'
