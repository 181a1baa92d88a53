/*
 * Drives parts of the interface and the platform from the console: blocking input, the preloader,
 * toasts, tutorial states and sharing. Each command passes its variables to one injected service.
 * Only the UI block is remembered between runs, because the same object is needed to remove it
 * again; the other commands keep nothing but their input.
 */
using Kestro.UIBlocker;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.Sharing;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("UI/BlockAllUI")]
public sealed class BlockAllUICheat(IUIBlockerDataQueue blocks) : ConsoleCommand
{
    [Variable("Block ui")]
    public bool _block = true;

    [Variable("Blocker priority")]
    public UIBlockQueuePriority _priority = UIBlockQueuePriority.Default;

    /// <summary>
    /// The block that this command has in the queue, or null if there is none.
    /// </summary>
    UIBlockData? _held;

    public override void Execute()
    {
        // The old block goes first, even when a new one follows. Otherwise _held would be
        // overwritten and the earlier block could no longer be removed. This also lets a second
        // run change the priority.
        Release();
        if (!_block)
            return;
        _held = new UIBlockerBuilder().BlockAll().Build("Cheat");
        blocks.Enqueue(_held, _priority);
    }

    /// <summary>Removes the block at the end of the scene, because the command of the next scene could not remove
    /// it.</summary>
    public override void Dispose() => Release();

    void Release()
    {
        if (_held != null)
            blocks.Dequeue(_held);
        // Forgetting the block makes a further Release do nothing, for example when Dispose
        // follows a run with _block off.
        _held = null;
    }
}

[ExecutableCommand("UI/ShowPreloader")]
public sealed class ShowPreloaderCheat(IPreloaderProvider preloader) : ConsoleCommand
{
    [Variable("Show preloader")]
    public bool _show = true;

    [Variable("Show progress")]
    public bool _shouldShowProgress;

    public override void Execute()
    {
        // The progress is a fixed 0.35, enough to see the bar partly filled. Without progress,
        // null is passed instead of a function.
        if (_show)
            preloader.ShowBasicPreloader(updateProgress: _shouldShowProgress ? () => 0.35f : null);
        else
            preloader.Hide();
    }
}

[ExecutableCommand("UI/ShowToast")]
public sealed class ShowToastCheat(IPublisher<IToastModel> toasts) : ConsoleCommand
{
    [Variable("Toast text")]
    public string ToastText = "Test toast";

    [Variable("Is Alias")]
    public bool IsAlias;

    [Variable("Toast Type")]
    public ToastNotificationType ToastType;

    public override void Execute() => toasts.Publish(new ToastModel(new LabelModel(ToastText, IsAlias), ToastType));
}

[ExecutableCommand("User/SetTutorialStateCheat")]
public sealed class SetTutorialStateCheat(IMetaTutorialProvider tutorials) : ConsoleCommand
{
    [Variable("Tutorial id")]
    public int Id;

    /// <summary>
    /// Starts as false, so a run with just an id marks that tutorial as not completed.
    /// </summary>
    [Variable("IS Completed")]
    public bool IsCompleted;

    public override void Execute()
    {
        tutorials.SetTutorialComplete(Id, IsCompleted);
        // Logs the requested state, not one read back from the provider.
        Log.Info($"[Tutorial] tutorial {Id} state: {IsCompleted}");
    }
}

[ExecutableCommand("User/ShareText")]
public sealed class ShareTextCheat(IShare share) : ConsoleCommand
{
    [Variable("Text")]
    public string Text = "";

    public override void Execute() => share.ShareText(Text);
}
