export { default } from './Rebate.vue'
