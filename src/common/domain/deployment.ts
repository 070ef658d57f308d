/** Addresses that whoever runs the services around this program fills in. An empty one hides its link or switches its service off. */
export const deployment = {
  backendUrl: '',
  backendPublishableKey: '',
  leagueHubUrl: '',
  /** The public timing page; guests join a room there. */
  timingPageUrl: '',
  termsUrl: '',
  howToUrl: '',
  supportCommunityUrl: '',
  videoChannelUrl: '',
  discordUrl: '',
  updateFeedUrl: '',
  /** Ed25519, Base64: only an update feed signed with its other half counts. */
  updatePublicKey: '',
  downloadPageUrl: '',
  /** Where relayed cameras are shown from. */
  videoRelayOrigin: '',
};

/** The download page as viewers read it. */
export const downloadAddress = deployment.downloadPageUrl.replace(/^https?:\/\/(www\.)?|\/$/g, '');
