export { default } from './ProfileChange.vue'
