using Engine.Hosting;

namespace Engine.Content;

public enum LoadStatus
{
    NotStarted,
    Loading,
    Completed,
    Failed,
}

/// <summary>A piece of content that is loaded in the background when it is first wanted. All who refer to this object
/// share the result.</summary>
public sealed class Asset<T>(string name, Func<T> load)
    where T : class
{
    Task<T>? task;

    /// <summary>Wraps an asset that is already loaded.</summary>
    public Asset(string name, T asset)
        : this(name, () => asset) => task = Task.FromResult(asset);

    public string Name => name;

    public LoadStatus Status =>
        task switch
        {
            null => LoadStatus.NotStarted,
            { IsCompletedSuccessfully: true } => LoadStatus.Completed,
            { IsCompleted: true } => LoadStatus.Failed,
            _ => LoadStatus.Loading,
        };

    /// <summary>The loaded asset, or null while there is none.</summary>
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

    /// <summary>Waits for the asset, and loads it if necessary. Returns null when it can't be loaded.</summary>
    public T? Wait()
    {
        StartLoading();
        Task.WaitAny(task!);
        return Result;
    }

    /// <summary>Forgets the asset. It is loaded anew when it is wanted again.</summary>
    public void Release() => task = null;
}
