/*
 * Fetches, adds and removes a user's contacts over REST.
 */
import { endpoints } from '../../../../contract/endpoints';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class ContactsDomain extends BaseMeldoDomain {
  fetchContacts(userKey: string) {
    return callEndpoint(this.restApiService, endpoints.contacts.fetchContacts, {
      path: { userKey },
    });
  }

  /**
   * Two keys are involved: addContact('a', { userKey: 'b' }) puts 'a' in the path and 'b' in the
   * body.
   */
  addContact(userKey: string, contact: { userKey: string }) {
    return callEndpoint(this.restApiService, endpoints.contacts.addContact, {
      path: { userKey },
      body: contact,
    });
  }

  /** The contact is named by its key, mobile phone or e-mail. */
  removeContact(userKey: string, contact: string) {
    return callEndpoint(this.restApiService, endpoints.contacts.removeContact, {
      path: { userKey, contact },
    });
  }
}
