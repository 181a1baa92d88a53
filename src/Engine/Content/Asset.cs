using Engine.Hosting;

namespace Engine.Content;

public enum LoadStatus
{
    NotStarted,
    Loading,
    Completed,
    Failed,
}

/// <summary>An authored thing that is loaded when it is first wanted, beside the game. All who name it share
/// it.</summary>
public sealed class Asset<T>(string name, Func<T> load)
    where T : class
{
    Task<T>? task;

    /// <summary>One that is there already.</summary>
    public Asset(string name, T thing)
        : this(name, () => thing) => task = Task.FromResult(thing);

    public string Name => name;

    public LoadStatus Status =>
        task switch
        {
            null => LoadStatus.NotStarted,
            { IsCompletedSuccessfully: true } => LoadStatus.Completed,
            { IsCompleted: true } => LoadStatus.Failed,
            _ => LoadStatus.Loading,
        };

    /// <summary>The thing itself, or null while it is not there.</summary>
    public T? Result => Status == LoadStatus.Completed ? task!.Result : null;

    public void StartLoading() =>
        task ??= Task.Run(() =>
        {
            try
            {
                return load();
            }
            catch (Exception error)
            {
                Log.Exception(error, $"{name} can't be loaded.");
                throw;
            }
        });

    /// <summary>Loads it if need be, and waits for it. Null when it can't be loaded.</summary>
    public T? Wait()
    {
        StartLoading();
        Task.WaitAny(task!);
        return Result;
    }

    /// <summary>Forgets it; who wants it again loads it anew.</summary>
    public void Release() => task = null;
}
