/*
 * Fetches the calendar between two dates, which are sent as UTC ISO strings; an invalid Date
 * throws before any request.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class CalendarDomain extends BaseMeldoDomain {
  fetchCalendar(from: Date, to: Date) {
    return callEndpoint(this.restApiService, endpoints.calendar.fetchCalendar, {
      query: { from: from.toISOString(), to: to.toISOString() },
    });
  }
}
