/*
 * Keeps the ids of offers already shown as one comma-separated string in the player prefs. The
 * string is read once, on first use, and later reads are served from memory.
 */
using System.Globalization;
using Quorl;

namespace Pexa.Meta.PresentationModels;

public static class OfferPopupConstants
{
    public const string SHOWED_OFFERS_VARIABLE = "ShowedOffers";
}

public interface IShowedOffersPopupHolder
{
    IReadOnlyList<int> ShowedOffersIds { get; }
    void AddShowedOffers(IEnumerable<int> ids);
}

/// <summary>Remembers, on this device, which offers have been shown in a popup.</summary>
public sealed class ShowedOffersPopupHolder(PlayerPrefsBase prefs) : IShowedOffersPopupHolder
{
    List<int>? _ids;

    public IReadOnlyList<int> ShowedOffersIds => _ids ??= [.. Load()];

    public void AddShowedOffers(IEnumerable<int> ids)
    {
        // ShowedOffersIds loads the stored ids first, so the save adds to them instead of
        // replacing them. Stored 3,5 with new 5,7 gives 3,5,7.
        _ids = [.. ShowedOffersIds.Union(ids)];
        prefs.SetString(OfferPopupConstants.SHOWED_OFFERS_VARIABLE, string.Join(',', _ids), saveNow: true);
    }

    IEnumerable<int> Load()
    {
        // A missing value gives no ids, and a part that is not an integer is skipped.
        foreach (var part in prefs.GetString(OfferPopupConstants.SHOWED_OFFERS_VARIABLE)?.Split(',') ?? [])
            if (int.TryParse(part, CultureInfo.InvariantCulture, out var id))
                yield return id;
    }
}
