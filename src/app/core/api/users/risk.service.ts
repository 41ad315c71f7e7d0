import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { fillPath } from '../../http/fill-path';
import { loaderHeader } from '../../http/request-options';
import { withoutNullEntries } from '../../http/without-null-entries';
import type { PersonId } from '../../people/user.service';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import { UserSummaryAuthType } from '../../constants/user-summary-auth-type';

export interface RiskProfile {
  /** 0 if the signed-in user may see the other user's risk profile. */
  responseCode: number;
  message?: string;
  riskScoreData?: { score?: number | string };
  riskScoreRows?: {
    name: string;
    risk_Potential?: string;
    /** A number, or a string such as "62%". */
    risk_Weight: number | string;
    color: string;
  }[];
}

const paths: Partial<Record<UserSummaryAuthType, string>> = {
  [UserSummaryAuthType.LCM]: ApiPaths.LCM_RISK_SCORE,
  [UserSummaryAuthType.LW]: ApiPaths.LW_RISK_SCORE,
  [UserSummaryAuthType.HD]: ApiPaths.HD_RISK_SCORE,
};

const levels = {
  low: { color: 'success', hex: '#10dc60', title: 'Low Risk', central: 'Good' },
  medium: { color: 'warning', hex: '#ffce00', title: 'Med Risk', central: 'Average' },
  high: { color: 'danger', hex: '#f04141', title: 'High Risk', central: 'Not Good' },
} as const;

function levelOf(score: number) {
  return score < 33 ? levels.low : score <= 75 ? levels.medium : levels.high;
}

/**
 * Loads a user's risk score, from 0 to 100. The score shows how much harm could be done with the
 * user's access.
 */
@Service()
export class RiskService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  /**
   * Loads the risk profile. If the server refuses, emits its response instead of an error, because
   * pages need its code.
   */
  getRiskFactors(
    authType: UserSummaryAuthType | undefined,
    { domain, userId }: PersonId,
    showLoader = false,
  ) {
    const path = (authType && paths[authType]) ?? ApiPaths.APPROVER_RISK_SCORE;
    const url = this.auth.baseUrl + fillPath(path, { targetDomain: domain, targetUserId: userId });
    return this.http
      .get<RiskProfile>(url, { headers: loaderHeader(showLoader) })
      .pipe(map(withoutNullEntries));
  }

  getRiskColor(score: number, hex = false) {
    return Number.isNaN(score) ? undefined : levelOf(score)[hex ? 'hex' : 'color'];
  }

  getRiskTitle(score: number, central = false) {
    return levelOf(score)[central ? 'central' : 'title'];
  }
}
