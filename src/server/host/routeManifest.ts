import { ADMIN_FEATURE_GROUPS } from '../../widgets/adminFeatures.ts';

/** The features of the service's admin page with their routes, as an element of the interface's page. */
export function buildRouteCatalogManifestTag(): string {
  const lines = ADMIN_FEATURE_GROUPS.flatMap(({ items }) => items)
    .filter(({ routeKey }) => routeKey)
    .map(({ title, routeKey }) => `{ title: ${JSON.stringify(title)}, routeKey: "${routeKey}" }`);
  return `<script type="application/json" id="qvl-route-manifest">[\n${lines.join(',\n')}\n]</script>`;
}
