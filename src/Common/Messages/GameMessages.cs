namespace Pexa.Common.Messages;

// These messages are published by the application's message broker when a game starts and stops.

public sealed class StartClientGameMessage;

public sealed class StopClientGameMessage;

public sealed class DisposeCoreWorldMessage;

public sealed class StopServerGameMessage;
