using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces the store's rating dialog with a message that says where it would appear.</summary>
public sealed class TestStoreReview(IToastPublisher toasts, StandInSettings settings) : IStoreReview
{
    public IObservable<bool> Request() =>
        Streams
            .NextFrame()
            .Select(_ => settings.StoreReviewWorks)
            .Do(works =>
                toasts.Publish(new ToastModel(LabelModel.Alias(works ? "test_review_shown" : "test_review_missing")))
            );

    public IObservable<bool> Launch() => Streams.NextFrame().Select(_ => true);
}
