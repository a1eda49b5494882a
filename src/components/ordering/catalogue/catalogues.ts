import { derivativesSections, sparePartsSections } from './catalogueFilter'

/** The catalogues for the two kinds of goods. */
export const catalogues = {
  spareParts: {
    cartType: '01',
    isDerivative: 2,
    cart: 'spare-parts/shop-cart',
    sections: sparePartsSections,
    history: {
      provider: 'service_provider_spare_parts_page',
      store: 'service_portal_spare_parts_page',
    },
  },
  derivatives: {
    cartType: '02',
    isDerivative: 1,
    cart: 'derivatives-ordering/shop-cart',
    sections: derivativesSections,
    history: {
      provider: 'service_provider_derivatives_ordering_page',
      store: 'service_portal_derivatives_ordering_page',
    },
  },
} as const
