#pragma once

class Container;

// Binds all that the game needs to play with others, but for what belongs to one party: the services (IAuthService,
// ILobbyService, IRelayService), the session (NetworkManager), time and sign-in. For the scene that lives longest.
void InstallOnlineSession(Container& app);
// Binds what belongs to a party, for the scene that menus and battles share: MPPartyService, MPLobbyService,
// MPGameSessionManager, PlayerCommunicatorDirectory, MultiplayerAvailabilityProvider, GameNewsProvider. The player's
// name has to be bound.
void InstallParty(Container& game);
