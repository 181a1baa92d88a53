using System.Reactive.Disposables;
using Engine.Hosting;

namespace Kestro.Mediator;

/// <summary>Executes queued requests one at a time, in the order of their subscriptions. The next one starts when the
/// current one has completed, failed or lost its subscriber. Other requests are executed at once.</summary>
public sealed class MediatorWithQueue(IMediator @base) : IMediator, IDisposable
{
    const string LOG_TAG = "[Mediator]";

    readonly IMediator _base = @base;
    readonly List<IQueueEntry> _commandQueue = new(10);
    IQueueEntry? _currentCommand;
    bool _isDisposed;

    interface IQueueEntry
    {
        void Start();
    }

    public TResponse Dispatch<TResponse>(IRequest<TResponse> request) => _base.Dispatch(request);

    public IObservable<TResponse> Dispatch<TResponse>(IQueuedQuery<TResponse> request) =>
        new CommandPromise<TResponse>(request, this);

    /// <summary>Prevents further requests from starting.</summary>
    public void Dispose() => _isDisposed = true;

    void Enqueue(IQueueEntry entry)
    {
        _commandQueue.Add(entry);
        if (_currentCommand == null)
            ExecuteNext();
    }

    void RemoveFromQueue(IQueueEntry entry)
    {
        _commandQueue.Remove(entry);
        LogInfo($"Try remove from queue and executeNext - {entry == _currentCommand}");
        Finish(entry);
    }

    /// <summary>Starts the next request if this one is still the current one. A subscriber may unsubscribe while it is
    /// notified of the end, so this can be called twice.</summary>
    void Finish(IQueueEntry entry)
    {
        if (entry == _currentCommand)
            ExecuteNext();
    }

    void ExecuteNext()
    {
        _currentCommand = null;
        if (_isDisposed || _commandQueue.Count == 0)
            return;
        _currentCommand = _commandQueue[0];
        _commandQueue.RemoveAt(0);
        _currentCommand.Start();
    }

    static void LogInfo(string message) => Log.Info($"{LOG_TAG} {message}");

    sealed class CommandPromise<T>(IQueuedQuery<T> query, MediatorWithQueue mediator) : IObservable<T>
    {
        public IDisposable Subscribe(IObserver<T> observer)
        {
            var name = query.GetType().Name;
            var entry = new QueueEntry<T>(name, mediator._base.Dispatch(query), observer, mediator);
            LogInfo($"Add query ({name}) to queue.");
            mediator.Enqueue(entry);
            return entry;
        }
    }

    sealed class QueueEntry<T>(string name, IObservable<T> work, IObserver<T> observer, MediatorWithQueue mediator)
        : IQueueEntry,
            IObserver<T>,
            IDisposable
    {
        readonly SingleAssignmentDisposable _running = new();
        bool _hasEnded;

        public void Start()
        {
            LogInfo($"Execute query ({name}).");
            try
            {
                _running.Disposable = work.Subscribe(this);
            }
            catch (Exception error) when (!_hasEnded)
            {
                OnError(error);
            }
        }

        public void OnNext(T value) => observer.OnNext(value);

        public void OnError(Exception error)
        {
            _hasEnded = true;
            LogInfo($"Query ({name}) failed.");
            if (error is RequestRefusedException)
                LogInfo($"It was refused: {error.Message}");
            else
                Log.Exception(error);
            mediator.Finish(this);
            observer.OnError(error);
        }

        public void OnCompleted()
        {
            _hasEnded = true;
            try
            {
                observer.OnCompleted();
            }
            finally
            {
                LogInfo($"Query ({name}) complete.");
                mediator.Finish(this);
            }
        }

        public void Dispose()
        {
            if (_running.IsDisposed)
                return;
            LogInfo($"Query ({name}) disposed.");
            mediator.RemoveFromQueue(this);
            _running.Dispose();
        }
    }
}
