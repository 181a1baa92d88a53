/*
 * Describes what an empty pickup slot on a hero card shows, and builds that placeholder on demand.
 */
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

public sealed record HeroCardConfig(string EmptyPickupImagePath, string EmptyPickupAlias, bool ShowDefaultPickups)
{
    /// <summary>
    /// Null until the first GetDefaultPickupModel call, which fills it; later calls return the same
    /// instance.
    /// </summary>
    PickupModel? _defaultPickupModel;

    /// <summary>The placeholder that an empty pickup slot shows.</summary>
    public PickupModel GetDefaultPickupModel() =>
        _defaultPickupModel ??= new(
            Id: 0,
            EmptyPickupImagePath,
            EmptyPickupAlias,
            Rarity: 1,
            IsDefault: true,
            ClassType: "",
            PickupType: 0
        );
}
