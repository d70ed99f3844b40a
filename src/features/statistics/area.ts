import { computed, reactive, ref } from 'vue'
import { useStatRegion } from '@/ui/useStatRegion'

/** One of the prefecture and its counties; any other region stands for itself. `<AreaChoice>` offers them. */
export function useArea(given?: string) {
  const region = useStatRegion(given)
  const chosen = ref('')
  const options = computed(() =>
    region.tier === 'prefecture' ? [{ id: region.code, name: region.name }, ...region.below] : [],
  )
  return reactive({
    chosen,
    options,
    code: computed(() => options.value.find(({ name }) => name === chosen.value)?.id ?? region.code),
  })
}
