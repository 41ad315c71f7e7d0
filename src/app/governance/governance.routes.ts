import type { Routes } from '@angular/router';
import notAvailable from '../shared/not-available.routes';

export default [...notAvailable] satisfies Routes;
