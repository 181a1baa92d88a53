using Kestro.GamingService;

namespace Pexa.Meta.Network;

/// <summary>Lets the player sign in to their account. The chain continues whether that succeeds or not.</summary>
public sealed class GamingServiceNetworkState(GamingSettingsInfo settings, GamingService? gamingService = null)
    : NetworkStateBase
{
    object? _data;

    public override void Start(object? data)
    {
        _data = data;
        if (data == null)
            Log.Error("[GamingService] _data is null");
        if (gamingService == null)
            OnSuccess(data);
        else
            gamingService.authorize(OnAuthorized, settings, preferSilent: gamingService.TriedFullLogin);
    }

    public override void Cleanup() => gamingService?.RemoveAuthorizeListener(OnAuthorized);

    public override void Stop() { }

    void OnAuthorized(GamingService.AuthStatus status) => OnSuccess(_data);
}
