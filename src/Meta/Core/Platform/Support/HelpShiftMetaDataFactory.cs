using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;

namespace Pexa.Meta.Platform.Support;

/// <summary>What the support is told about the player who asks.</summary>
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

        // Whoever has the device's id can log in with it.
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
