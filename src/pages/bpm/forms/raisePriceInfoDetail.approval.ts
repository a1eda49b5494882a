export { default } from './RaisePrice.vue'
