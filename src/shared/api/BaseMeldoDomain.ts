/*
 * Holds the three ways to the service, for HTTP calls, socket traffic and file downloads, and
 * makes them available to subclasses. It sends nothing itself.
 */
import type { BlobService } from './BlobService';
import type { RestApiService } from './RestApiService';
import type { WebSocketManager } from './WebSocketManager';

export interface Transports {
  restApiService: RestApiService;
  webSocketManager: WebSocketManager;
  blobService: BlobService;
}

/** A domain groups the requests and pushes of one area of the service. */
export class BaseMeldoDomain {
  /**
   * Protected, so that a subclass can use the transports while its callers have to go through the
   * methods it offers.
   */
  protected readonly restApiService: RestApiService;
  protected readonly webSocketManager: WebSocketManager;
  protected readonly blobService: BlobService;

  constructor({ restApiService, webSocketManager, blobService }: Transports) {
    this.restApiService = restApiService;
    this.webSocketManager = webSocketManager;
    this.blobService = blobService;
  }
}
