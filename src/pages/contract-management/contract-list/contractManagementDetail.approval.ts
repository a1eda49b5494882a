export { default } from './detail.vue'
