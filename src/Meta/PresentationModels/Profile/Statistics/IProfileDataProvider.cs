/*
 * Separates the profile card from the source of a player's data. Plain properties serve one-off
 * reads, and the observables serve values that a card follows while it is shown.
 */
using Engine.Entities;
using Pexa.Meta.Models.Customization;

namespace Pexa.Meta.PresentationModels;

/// <summary>The data of one player's card. The properties called "path" hold ids of profile items.</summary>
public interface IProfileDataProvider
{
    const string PLACEHOLDER_RANK = "placeholder_rank";

    int WinsCount { get; }
    int TotalGamesPlayed { get; }
    int KnockoutsCount { get; }
    int OrtellPathLevel { get; }
    /// <summary>
    /// A provider that doesn't declare its own rank gets this text, which is reachable only through
    /// the interface type.
    /// </summary>
    FixedString32 Rank => PLACEHOLDER_RANK;
    FixedString64 PlayerDisplayName { get; }
    int AvatarPath { get; }
    int BackgroundPath { get; }
    int FramePath { get; }
    int StylePoints { get; }
    IObservable<FixedString64> PlayerDisplayNameObservable { get; }
    IObservable<int> AvatarPathObservable { get; }
    IObservable<int> BackgroundPathObservable { get; }
    IObservable<int> FramePathObservable { get; }
    IObservable<int> OrtellPathLevelObservable { get; }
    IObservable<IReadOnlyList<PickupModel>> Pickups { get; }
}
