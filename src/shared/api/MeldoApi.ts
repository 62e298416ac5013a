/*
 * Builds the API's domain objects once and exposes them as read-only fields, so a caller reaches a
 * request through the area it belongs to. All domains share the same socket manager, REST client
 * and blob service, which are created elsewhere and handed in. Credentials set later on that REST
 * client therefore count for each domain's calls without rebuilding anything here. The class has
 * no logic beyond this wiring and doesn't start or close the transports.
 */
import type { BlobService } from './BlobService';
import type { RestApiService } from './RestApiService';
import type { WebSocketManager } from './WebSocketManager';
import { AppContextDomain } from './domains/AppContextDomain';
import { CalendarDomain } from './domains/CalendarDomain';
import { CallsDomain } from './domains/CallsDomain';
import { ChatDomain } from './domains/ChatDomain';
import { ConferenceDomain } from './domains/ConferenceDomain';
import { ConferenceResourceDomain } from './domains/ConferenceResourceDomain';
import { ContactsDomain } from './domains/ContactsDomain';
import { DomainBrandingDomain } from './domains/DomainBrandingDomain';
import { FeedbackDomain } from './domains/FeedbackDomain';
import { FilesDomain } from './domains/FilesDomain';
import { KioskDomain } from './domains/KioskDomain';
import { LobbyTicketDomain } from './domains/LobbyTicketDomain';
import { MessengerDomain } from './domains/MessengerDomain';
import { MetricsDomain } from './domains/MetricsDomain';
import { PollsDomain } from './domains/PollsDomain';
import { PrejoinStepsDomain } from './domains/PrejoinStepsDomain';
import { PresentationDomain } from './domains/PresentationDomain';
import { RecordDomain } from './domains/RecordDomain';
import { RoomSettingsDomain } from './domains/RoomSettingsDomain';
import { SpeakerTimerDomain } from './domains/SpeakerTimerDomain';
import { TimeDomain } from './domains/TimeDomain';
import { UserActivitiesDomain } from './domains/UserActivitiesDomain';
import { UsersDomain } from './domains/UsersDomain';
import { WhiteboardDomain } from './domains/WhiteboardDomain';

/** Every feature's one door to the service. */
export class MeldoApi {
  /**
   * These fields name no types because TypeScript infers them from the assignments in the
   * constructor. A new domain thus needs both a field here and an assignment there; with one of
   * them missing, its type can't be worked out.
   */
  readonly chat;
  readonly files;
  readonly conference;
  readonly conferenceResource;
  readonly polls;
  readonly presentation;
  readonly whiteboard;
  readonly speakerTimer;
  readonly calls;
  readonly users;
  readonly contacts;
  readonly domainBranding;
  readonly feedback;
  readonly calendar;
  readonly roomSettings;
  readonly prejoinSteps;
  readonly kiosk;
  readonly lobbyTicket;
  readonly record;
  readonly appContext;
  readonly metrics;
  readonly userActivities;
  readonly time;
  readonly messenger;

  /**
   * The three arguments go by position, so their order matters to the caller. Inside, they are
   * packed by name, and the names have to match those of Transports.
   */
  constructor(
    webSocketManager: WebSocketManager,
    restApiService: RestApiService,
    blobService: BlobService,
  ) {
    // One object is enough for all domains: BaseMeldoDomain takes the three transports out of it
    // and doesn't keep the object itself.
    const transports = { webSocketManager, restApiService, blobService };
    // Domains are built eagerly, so their constructors run as soon as the API is created. None is
    // handed another one, so nothing passes between them here and their order carries no
    // dependency. A domain that needed a sibling would have to be built after it and be given it
    // explicitly.
    this.chat = new ChatDomain(transports);
    this.files = new FilesDomain(transports);
    this.conference = new ConferenceDomain(transports);
    this.conferenceResource = new ConferenceResourceDomain(transports);
    this.polls = new PollsDomain(transports);
    this.presentation = new PresentationDomain(transports);
    this.whiteboard = new WhiteboardDomain(transports);
    this.speakerTimer = new SpeakerTimerDomain(transports);
    this.calls = new CallsDomain(transports);
    this.users = new UsersDomain(transports);
    this.contacts = new ContactsDomain(transports);
    this.domainBranding = new DomainBrandingDomain(transports);
    this.feedback = new FeedbackDomain(transports);
    this.calendar = new CalendarDomain(transports);
    this.roomSettings = new RoomSettingsDomain(transports);
    this.prejoinSteps = new PrejoinStepsDomain(transports);
    this.kiosk = new KioskDomain(transports);
    this.lobbyTicket = new LobbyTicketDomain(transports);
    this.record = new RecordDomain(transports);
    this.appContext = new AppContextDomain(transports);
    this.metrics = new MetricsDomain(transports);
    this.userActivities = new UserActivitiesDomain(transports);
    this.time = new TimeDomain(transports);
    this.messenger = new MessengerDomain(transports);
  }
}
