export { default as ClassFields } from './ClassFields.vue'
export { default as UniInformationSecurityProtocols } from './protocol/UniInformationSecurityProtocols.vue'
export { whyKnown } from './alreadyHelped'
export { sentClass, type Classified } from './useClassification'
