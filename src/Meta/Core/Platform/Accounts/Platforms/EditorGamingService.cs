using Kestro.GamingService;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>A login service for tools. Every attempt succeeds, but nobody is signed in.</summary>
public sealed class EditorGamingService(IGamingServiceDataHolder data, IApplicationEventsHolder events)
    : GamingService(data, events)
{
    public override string ServiceAlias => "Editor";

    protected override void authorizeOnPlatform(
        Action<AuthStatus> callback,
        GamingSettingsInfo settings,
        bool preferSilent
    )
    {
        Log.Info("[EditorGamingService] authorizeOnPlatform");
        callback(AuthStatus.Successful);
    }
}
