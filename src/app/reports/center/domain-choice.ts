import { computed, inject, linkedSignal } from '@angular/core';
import { map } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { ReportFilterType, type ReportFilter } from '../../core/api/reports/report.service';
import { ConnectorService } from '../../core/api/users/connector.service';
import { pageResource } from '../../core/http/page-resource';
import { AuthService } from '../../core/session/auth.service';
import type { Option } from '../../shared/forms/pick-list.modal';
import { ofType } from './filter-values';

const ALL_DOMAINS = 0;

/**
 * Provides the lists of domains and organizational units for a report's filters, and what the user
 * has selected in them. Must be called in an injection context.
 */
export function createDomainSelection(filters: () => ReportFilter[]) {
  const auth = inject(AuthService);
  const connectorService = inject(ConnectorService);
  const gss = inject(GssService);

  const domainFilter = computed(() => ofType(filters(), ReportFilterType.DOMAIN).at(0));
  const hasUnits = computed(() => ofType(filters(), ReportFilterType.ORGANIZATION_UNIT).length > 0);

  const connectors = pageResource({
    params: () => (domainFilter() || hasUnits() ? true : undefined),
    load: () => connectorService.getAllConnectors().pipe(map(({ connectorList }) => connectorList)),
  });
  const connectorList = computed((): Option<number>[] => {
    const loadedOptions = connectors.value()?.map(({ connectorID, connectorName, imagePath }) => ({
      value: connectorID,
      text: connectorName,
      picture: imagePath ? auth.baseUrl + imagePath : undefined,
    }));
    if (!loadedOptions || domainFilter()?.isRequired) return loadedOptions ?? [];
    return [{ value: ALL_DOMAINS, text: 'All' }, ...loadedOptions];
  });
  const selectedConnector = linkedSignal(() => connectorList().at(0)?.value);
  const selectedRecord = computed(() =>
    connectors.value()?.find(({ connectorID }) => connectorID === selectedConnector()),
  );
  /**
   * ID of the domain whose organizational units and users are offered. If the user has selected
   * "All", this is the first domain.
   */
  const connectorId = computed(() => (selectedRecord() ?? connectors.value()?.at(0))?.connectorID);

  const units = pageResource({
    params: () => (hasUnits() ? connectorId() : undefined),
    load: (id) => gss.getOULevel(id, '').pipe(map(({ ouList }) => ouList)),
    hidesErrorDialog: true,
  });
  const ouList = computed((): Option<string>[] => [
    { value: '', text: 'All' },
    ...(units.value() ?? [])
      .filter(({ canonicalName }) => !canonicalName?.includes('Builtin'))
      .map(({ canonicalName, distinguishedName }) => ({
        value: distinguishedName,
        text: canonicalName ?? distinguishedName,
      })),
  ]);
  /**
   * Distinguished name of the selected organizational unit. If the user selects another domain,
   * it's reset to "All".
   */
  const selectedOU = linkedSignal<unknown, string | undefined>({
    source: selectedConnector,
    computation: () => '',
  });

  return {
    connectors,
    connectorList,
    selectedConnector,
    connectorId,
    /** Name of the selected domain. Empty if "All" is selected. */
    connectorName: computed(() => selectedRecord()?.connectorName ?? ''),
    units,
    ouList,
    selectedOU,
  };
}
