/*
 * Builds the login message from a primary token, an optional secondary token and a JSON text about
 * the client. With Steam, the primary token is the store's own; otherwise it is made from the
 * device ID and a password that depends on the session token. The secondary token comes from the
 * main gaming service if that takes part, and from the secondary one if not.
 */
using Kestro.GamingService;
using Kestro.Json;
using Kestro.Networking.Proto;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Network;

/// <summary>Creates the login request. It identifies the device, and the account that the player is signed in
/// to.</summary>
public sealed class SFSPexaProtocol(ISecondaryGameService secondaryGameService, GamingService? gamingService = null)
    : SFSProtocol
{
    /// <summary>
    /// False if there is no main service or if it is to be skipped, so true also proves that
    /// gamingService isn't null.
    /// </summary>
    bool UsesMainService => gamingService is { shouldSkipGamingAuth: false };

    public override LoginRequest GetLoginRequest(
        string? sessionToken,
        string deviceID,
        int version,
        JObject? extraData,
        string[]? ignoredSystemIds
    )
    {
        var request = new LoginRequest
        {
            Version = version,
            PrimaryAuthToken =
                secondaryGameService.AuthType == AuthType.Steam
                    ? secondaryGameService.GetAuthToken()
                    : getPrimaryAuthData(deviceID, CreateAuthPassword(sessionToken, deviceID)),
        };
        // Only a silent login leaves the secondary token out. Without a main service, or with one
        // of another type, the left side is null, which differs from true, so the block runs.
        if ((gamingService as IQuorlIdGameService)?.IsSilentLogin() != true)
        {
            Log.Info($"[GamingService] Use main gaming service {gamingService?.shouldSkipGamingAuth}");
            AddGamingTokenIfNeeded(
                request,
                UsesMainService ? gamingService! : secondaryGameService.GamingService,
                GetGamingAuthType()
            );
        }

        // The caller's object is changed, not copied. It must not contain these four keys yet,
        // because JObject.Add throws on a duplicate, so one object can't serve two logins.
        extraData ??= [];
        extraData.Add("platform", PlatformProvider.GetPlatform().ToString());
        extraData.Add("v", $"{VersionManager.BuildVersion}");
        extraData.Add("bnumber", VersionManager.BuildNumber);
        extraData.Add("bname", VersionManager.ConfigurationName);
        request.ExtData = extraData.ToString(Formatting.None);
        Log.Info(request.ToDebugJson(Formatting.Indented));
        return request;
    }

    AuthType GetGamingAuthType() => UsesMainService ? AuthType.Quorl : secondaryGameService.AuthType;

    static void AddGamingTokenIfNeeded(LoginRequest request, GamingService service, AuthType type)
    {
        // A Steam token is already the primary one and isn't sent twice.
        if (type is AuthType.None or AuthType.Steam || service.shouldSkipGamingAuth)
            return;
        var token = service.getVerificationToken();
        // An empty token doesn't stop the login: the request goes without a secondary token, and
        // the flag is set to false.
        service.gamingIdentifierSent = !string.IsNullOrEmpty(token);
        if (service.gamingIdentifierSent)
            request.SecondaryAuthToken.Add(new AuthToken { Type = type, Data = token });
    }
}
