#pragma once
class LobbyController;
class SceneObject;

// Where a party is made: for everybody, or only for those who know its code. Stays open when nothing comes of it.
void ShowLobbyCreationPanel(const SceneObject& near, LobbyController& lobbies);

// Where the code of a friend's party is typed in.
void ShowJoinRoomPanel(const SceneObject& near, LobbyController& lobbies);
