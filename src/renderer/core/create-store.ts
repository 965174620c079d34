/** Makes a small observable store; every store of the page is made with it. */
export { create as createStore } from 'zustand';
