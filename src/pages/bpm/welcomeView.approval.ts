export { default } from './PublicNoPage.vue'
