export { default } from './ActivityPrice.vue'
