using System.Reactive.Disposables;
using Engine.Hosting;

namespace Kestro.Mediator;

/// <summary>Runs queued requests one at a time, in the order of subscribing: the next starts when one has completed,
/// failed or lost its subscriber. All other requests pass straight through.</summary>
public sealed class MediatorWithQueue(IMediator @base) : IMediator, IDisposable
{
    const string LOG_TAG = "[Mediator]";

    readonly IMediator _base = @base;
    readonly List<ITurn> _commandQueue = new(10);
    ITurn? _currentCommand;
    bool _isDisposed;

    interface ITurn
    {
        void Start();
    }

    public TResponse Dispatch<TResponse>(IRequest<TResponse> request) => _base.Dispatch(request);

    public IObservable<TResponse> Dispatch<TResponse>(IQueuedQuery<TResponse> request) =>
        new CommandPromise<TResponse>(request, this);

    /// <summary>Nothing starts any more.</summary>
    public void Dispose() => _isDisposed = true;

    void Enqueue(ITurn command)
    {
        _commandQueue.Add(command);
        if (_currentCommand == null)
            ExecuteNext();
    }

    void RemoveFromQueue(ITurn command)
    {
        _commandQueue.Remove(command);
        Say($"Try remove from queue and executeNext - {command == _currentCommand}");
        Finish(command);
    }

    /// <summary>A subscriber may leave while he is told of the end; the queue still moves by one.</summary>
    void Finish(ITurn command)
    {
        if (command == _currentCommand)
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

    static void Say(string message) => Log.Info($"{LOG_TAG} {message}");

    sealed class CommandPromise<T>(IQueuedQuery<T> query, MediatorWithQueue mediator) : IObservable<T>
    {
        public IDisposable Subscribe(IObserver<T> observer)
        {
            var name = query.GetType().Name;
            var turn = new Turn<T>(name, mediator._base.Dispatch(query), observer, mediator);
            Say($"Add query ({name}) to queue.");
            mediator.Enqueue(turn);
            return turn;
        }
    }

    sealed class Turn<T>(string name, IObservable<T> work, IObserver<T> observer, MediatorWithQueue mediator)
        : ITurn,
            IObserver<T>,
            IDisposable
    {
        readonly SingleAssignmentDisposable _running = new();
        bool _hasEnded;

        public void Start()
        {
            Say($"Execute query ({name}).");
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
            Say($"Query ({name}) failed.");
            if (error is RequestRefusedException)
                Say($"It was refused: {error.Message}");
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
                Say($"Query ({name}) complete.");
                mediator.Finish(this);
            }
        }

        public void Dispose()
        {
            if (_running.IsDisposed)
                return;
            Say($"Query ({name}) disposed.");
            mediator.RemoveFromQueue(this);
            _running.Dispose();
        }
    }
}
