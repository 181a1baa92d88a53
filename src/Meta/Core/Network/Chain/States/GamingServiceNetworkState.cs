using Kestro.GamingService;

namespace Pexa.Meta.Network;

/// <summary>Gives the player's account its chance to sign in. However that ends, the chain goes on.</summary>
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
