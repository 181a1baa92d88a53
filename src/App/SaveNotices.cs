using System.Collections.Concurrent;
using System.Globalization;
using Engine.Hosting;
using Engine.Injection;
using Kestro.KeyChain;
using Kestro.Libs.IO;
using Kestro.Offline.Queue;
using Pexa.Meta.PresentationModels;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>Tells the player in the window what went wrong with the saved game: that damaged files were replaced by their
/// backup copy, or are lost, and that the disk is full.</summary>
sealed class SaveNotices : IFrameStep, IDisposable
{
    readonly Func<Container?> _services;
    readonly Func<bool> _hasOwnServers;
    readonly ConcurrentQueue<LabelModel> _waiting = [];
    readonly List<LabelModel> _shown = [];
    Container? _session;
    int _restoredFiles,
        _refusedFiles;

    /// <param name="services">Gives the container of the running session; null while there is none.</param>
    /// <param name="hasOwnServers">Tells whether the servers run in this process. They notice a full disk themselves
    /// then.</param>
    public SaveNotices(Func<Container?> services, Func<bool> hasOwnServers)
    {
        _services = services;
        _hasOwnServers = hasOwnServers;
        FilesUtil.OnDiskFullError += AddRefusedFile;
        TwinFile.Restored += AddFile;
        KeyChainBinding.Lost += AddLostLogin;
        ValidatingFileBinaryIo.Lost += AddLostChanges;

        // The first files are read before anybody can listen.
        if (TwinFile.HasRestored)
            AddFile("");
    }

    /// <summary>Any thread may call it.</summary>
    public void Add(RestoredPlayers restored) =>
        _waiting.Enqueue(
            restored.CopiedAt is { } time
                ? LabelModel.Alias("save_restored", time.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture))
                : LabelModel.Alias("save_lost")
        );

    /// <summary>Any thread may call it.</summary>
    public void AddDiskFull() => _waiting.Enqueue(LabelModel.Alias("start_trouble_disk_full"));

    public void Dispose()
    {
        FilesUtil.OnDiskFullError -= AddRefusedFile;
        TwinFile.Restored -= AddFile;
        KeyChainBinding.Lost -= AddLostLogin;
        ValidatingFileBinaryIo.Lost -= AddLostChanges;
    }

    void AddLostLogin() => _waiting.Enqueue(LabelModel.Alias("save_login_lost"));

    void AddLostChanges() => _waiting.Enqueue(LabelModel.Alias("save_changes_lost"));

    /// <summary>Small files are written all the time, so one notice a run has to do.</summary>
    void AddRefusedFile()
    {
        if (!_hasOwnServers() && Interlocked.Increment(ref _refusedFiles) == 1)
            AddDiskFull();
    }

    /// <summary>One notice is enough, however many small files are gone.</summary>
    void AddFile(string _)
    {
        if (Interlocked.Increment(ref _restoredFiles) == 1)
            _waiting.Enqueue(LabelModel.Alias("save_file_restored"));
    }

    public void Frame(in FrameTime time)
    {
        if (_services() is not { } session)
            return;

        // A restart of the session takes its dialogs down, so whatever the player has not closed is shown again.
        if (session != _session)
        {
            _session = session;
            _shown.ForEach(_waiting.Enqueue);
            _shown.Clear();
        }
        while (_waiting.TryDequeue(out var message))
            Show(message, session.Get<IDialogDataQueue>());
    }

    void Show(LabelModel message, IDialogDataQueue dialogs)
    {
        _shown.Add(message);
        var notice = new MessagePopupData(
            LabelModel.Alias("system_message_warning_titile"),
            message,
            new PoolableButtonsPresentationModel(ButtonPresentationModel.OkButton),
            DialogsQueuePriority.System
        );
        notice.OnClose.Subscribe(_ => _shown.Remove(message));
        dialogs.Enqueue(notice);
    }
}
