using Kestro.Networking;

namespace Pexa.Meta.Network;

public static class ProtocolTags
{
    /// <summary>Changes the player on the server. It blocks the menus on its way, and a second one is refused
    /// meanwhile.</summary>
    public const string StateChange = "state_change";

    /// <summary>Blocks the menus on its way, and refuses nothing.</summary>
    public const string BlockUi = "block_ui";

    /// <summary>Applied by the client at once; the server replays it from a batch.</summary>
    public const string Offline = "offline";

    /// <summary>Goes out during a match too, and its failure ends nothing.</summary>
    public const string NonBlocking = "non_blocking";

    /// <summary>Goes out during a match, although it blocks.</summary>
    public const string IgnoreDarkPocket = "ignore_darkpocket";
    public const string Event = "event";

    /// <summary>An event that isn't held back during a match.</summary>
    public const string NoDelay = "no_delay";
}

public static class NetworkProtocolHelper
{
    public const string IGNORE_DARKPOCKET_TAG = ProtocolTags.IgnoreDarkPocket;

    public static bool IsIgnoreDarkPocket(this NetworkProtocolRequestDefinition definition) =>
        definition.ContainsTag(IGNORE_DARKPOCKET_TAG) && !definition.isOffline;

    public static bool IsIgnoreDarkPocket(this NetworkEvent networkEvent) =>
        networkEvent.commandDefinition is NetworkProtocolRequestDefinition request && request.IsIgnoreDarkPocket();

    public static bool IsStateChange(this NetworkEvent networkEvent) =>
        networkEvent.commandDefinition is NetworkProtocolRequestDefinition { isStateChanger: true };
}
