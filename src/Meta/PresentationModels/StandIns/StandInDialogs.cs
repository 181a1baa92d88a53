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
