/*
 * Plays a tutorial conversation step by step and reports its progress. Show starts at step 0, a
 * click on the current step's button leads to the next, and the click on the last one closes the
 * dialog. TutorialDialogProvider enqueues such dialogs and repeats their step and close events on
 * its own streams.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A conversation of the tutorial. Each of its steps ends with a click on the step's own button.</summary>
/// <param name="steps">At least one.</param>
public sealed class TutorialDialogData(IReadOnlyList<TutorialDialogData.StepData> steps)
    : BaseDialogData(nameof(TutorialDialogQueuePriority.Default), backgroundClose: false)
{
    readonly ReactiveProperty<StepData?> _currentStepData = new();
    readonly ReactiveEvent<int> _onStepChanged = new();
    readonly SerialDisposable _click = new();

    public TutorialDialogType DialogType => TutorialDialogType.Default;
    public TutorialDialogQueuePriority DialogsQueuePriority => TutorialDialogQueuePriority.Default;
    public override string Type => DialogType.ToString();
    public override bool FullScreenPopup => true;
    public IReadOnlyList<StepData> Steps => steps;
    public IReadOnlyReactiveProperty<StepData?> CurrentStepData => _currentStepData;
    public IObservable<int> OnStepChanged => _onStepChanged;

    /// <summary>
    /// Runs again when the dialog returns after a more important one, so the conversation then
    /// restarts at its first step.
    /// </summary>
    public override void Show()
    {
        base.Show();
        GoTo(0);
    }

    public override void Dispose()
    {
        _click.Dispose();
        base.Dispose();
    }

    void GoTo(int index)
    {
        // Reached by the click on the last step: with 3 steps, indexes 0 to 2 are shown and
        // GoTo(3) closes.
        if (index == steps.Count)
        {
            Close();
            return;
        }
        _currentStepData.Value = steps[index];
        _onStepChanged.Raise(index);
        if (index > 0)
            Log.Info($"Tutorial dialog step {index}");
        // Assigning disposes the previous subscription, so only the current step's button counts,
        // even after Show has restarted the conversation.
        _click.Disposable = steps[index].SkipButtonModel.OnClick.Take(1).Subscribe(_ => GoTo(index + 1));
    }

    /// <param name="BackgroundColor">Such as "#000000".</param>
    public sealed record StepData(
        ILabelModel TextModel,
        IButtonModel SkipButtonModel,
        SpriteData? LeftSprite,
        SpriteData? RightSprite,
        string? BackgroundColor
    );

    public sealed record SpriteData(string Path, bool FlipX = false);
}

public interface ITutorialDialogProvider
{
    /// <summary>Emits when a dialog closes that was shown through this provider.</summary>
    IObservable<Unit> OnClose { get; }
    IObservable<int> OnStepChanged { get; }
    void ShowDialog(TutorialDialogData data);
}

public sealed class TutorialDialogProvider(IDialogDataQueue queue) : ITutorialDialogProvider
{
    readonly ReactiveEvent<Unit> _onClose = new();
    readonly ReactiveEvent<int> _onStepChanged = new();

    public IObservable<Unit> OnClose => _onClose;
    public IObservable<int> OnStepChanged => _onStepChanged;

    public void ShowDialog(TutorialDialogData data)
    {
        // Both subscriptions come before Enqueue, which may create the view and so raise step 0 at
        // once. They end when the dialog is disposed.
        data.OnClose.Take(1).Subscribe(_onClose.Raise).AddTo(data);
        data.OnStepChanged.Take(data.Steps.Count).Subscribe(_onStepChanged.Raise).AddTo(data);
        queue.Enqueue(data);
    }
}
