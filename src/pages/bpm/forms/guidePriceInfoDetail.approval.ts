export { default } from './GuidePrice.vue'
