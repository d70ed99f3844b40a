export { default as UniInformationSecurityProtocols } from './protocol/UniInformationSecurityProtocols.vue'
