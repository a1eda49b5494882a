export { default } from './CreditLimit.vue'
