using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>A question that a stand-in lays over the game. To close it is to give the answer that it holds.</summary>
public abstract class StandInDialogData<TAnswer>() : DialogData(DialogsQueuePriority.Outside)
    where TAnswer : struct
{
    public TAnswer Answer { get; set; }

    /// <summary>Shows it, and tells once when it has left the screen.</summary>
    public IObservable<TAnswer> Ask(IDialogDataQueue dialogs) =>
        Observable.Create<TAnswer>(observer =>
        {
            var closing = OnClose.Take(1).Do(_ => dialogs.Dequeue(this)).Select(_ => Answer).Subscribe(observer);
            dialogs.Enqueue(this);
            return closing;
        });
}

public enum TestStoreAnswer
{
    Cancel,
    Pay,
    Decline,
    Defer,
}

public sealed class TestStoreSheetData(StoreProduct product) : StandInDialogData<TestStoreAnswer>
{
    public override DialogType DialogType => DialogType.TestStoreSheet;
    public StoreProduct Product => product;
}

public sealed class TestConsentFormData : StandInDialogData<bool>
{
    public override DialogType DialogType => DialogType.TestConsentForm;
}

/// <summary>Its answer is whether it was watched to the end.</summary>
/// <param name="number">Counts the ads, so that the commercials take turns.</param>
public sealed class TestAdData(int number, bool isPersonal) : StandInDialogData<bool>
{
    public const float Seconds = 3;

    public override DialogType DialogType => DialogType.TestAd;
    public int Number => number;
    public bool IsPersonal => isPersonal;
}
