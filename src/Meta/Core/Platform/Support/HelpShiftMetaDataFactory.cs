using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;

namespace Pexa.Meta.Platform.Support;

/// <summary>Collects the information that the support gets about a player who asks for help.</summary>
public sealed class HelpShiftMetaDataFactory(
    IWorldContainer worlds,
    IAuthManager auth,
    IReadOnlyStateContainer<Player> player,
    IAppSettings<SpTagParams> config
)
{
    public Dictionary<string, object> Create()
    {
        var spent = player.State.Purchases.PaymentsSum;

        // Only a fingerprint of the device's id is sent, because anybody who has the id could log in with it.
        var data = new Dictionary<string, object> { ["systemId"] = Fingerprint.Of(auth.Login), ["SP"] = spent };
        if (worlds.Registered)
            data["world"] = worlds.World;
        if (PayerTag(spent) is { } tag)
            data["hs-tags"] = new[] { tag };
        return data;
    }

    string? PayerTag(double spent)
    {
        var tags = config.Settings;
        if (tags != null && player.State.PlayerId == 0)
            return tags.UnknownTag;
        if (tags != null && spent > 0)
            return tags.Tags.FindLast(step => step.SP <= spent)?.Tag;
        Log.Info("sp < 1 or SPTagParams == null");
        return null;
    }
}
