export * from '../../../contract/records';
export { BlobService, type DownloadOptions } from './BlobService';
export { MeldoApi } from './MeldoApi';
export { NetworkManager, type NetworkStatus } from './NetworkManager';
export { RestApiService } from './RestApiService';
export { RestApiError } from './sendRequest';
export { WebSocketManager } from './WebSocketManager';
export { getFilePath } from './domains/FilesDomain';
