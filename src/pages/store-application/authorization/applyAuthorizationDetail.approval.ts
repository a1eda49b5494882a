export { default } from './AuthorizationDetail.vue'
