import { areaList } from '@vant/area-data'

/** The region for a county's code, with the fields of an address. */
export const place = (county: string) => {
  const province = `${county.slice(0, 2)}0000`
  const city = `${county.slice(0, 4)}00`
  return {
    province,
    provinceName: areaList.province_list[province],
    city,
    cityName: areaList.city_list[city],
    county,
    countyName: areaList.county_list[county],
  }
}
