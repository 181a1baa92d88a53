/*
 * Reports Firebase as available unless the settings say that trackers are down, read once at
 * creation.
 */
using Pexa.Platform;
using Pexa.Utils.Reactive;

namespace Pexa.Meta.PresentationModels;

public sealed class TestAnalyticsStatus(StandInSettings settings) : IFirebaseInitializeStatus
{
    public IReadOnlyObservableProperty<bool> FirebaseAvailable { get; } =
        new ObservableProperty<bool>(!settings.TrackersAreDown);
}
