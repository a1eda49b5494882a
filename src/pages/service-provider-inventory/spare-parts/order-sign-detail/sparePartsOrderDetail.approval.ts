export { default } from '@/components/ordering/OrderDetailPage.vue'
