export { default } from '@/components/ordering/orders/OrderDetailPage.vue'
